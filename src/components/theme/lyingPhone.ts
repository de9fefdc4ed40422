/** The style of what needs another arrangement on a phone that lies on its side: little height, and width to spare. */
export const LYING_PHONE = '@media (max-height: 500px) and (min-width: 560px) and (max-width: 1023px)';
