/** The ways off a bill's page. */
export interface Way {
  /** To where the waiter came from. */
  back: () => void;
  /** Another place takes the page's: nobody comes back to it. */
  replaceWith: (path: string) => void;
  /** The page stands for another moment once it is left. */
  isLeft: () => boolean;
}

export const invoicePath = (invoiceNo: number): string => `/invoice/${invoiceNo}`;

/** A bill may end in several ways at once: it is paid, sent and gone. The page is left once. */
export function onlyOnce({ back, replaceWith }: Omit<Way, 'isLeft'>): Way {
  let isLeft = false;
  const once = (go: () => void): void => {
    if (isLeft) return;
    isLeft = true;
    go();
  };
  return { back: () => once(back), replaceWith: (path) => once(() => replaceWith(path)), isLeft: () => isLeft };
}
