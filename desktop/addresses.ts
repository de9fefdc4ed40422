/** Both windows and every start have the same one: the page's stored state belongs to it. No such host exists. */
export const PAGE_ORIGIN = 'https://till.vornex.test';

export const PAGE_ADDRESS = `${PAGE_ORIGIN}/`;

/** Where the page finds films and sounds of the user-data folder: a player breaks off on the scheme of pictures. */
export const PLAYED_FILES = '/app-file';
