/** The ways off a bill's page. */
export interface Way {
  /** To where the waiter came from. */
  back: () => void;
  /** Another place takes the page's: nobody comes back to it. */
  replaceWith: (path: string) => void;
}

export const invoicePath = (invoiceNo: number): string => `/invoice/${invoiceNo}`;

/** The page stands for another moment once it is left; `isLeft` tells. */
interface OneWay extends Way {
  isLeft: () => boolean;
}

/** A bill may end in several ways at once: it is paid, sent and gone. The page is left once. */
export function onlyOnce({ back, replaceWith }: Way): OneWay {
  let isLeft = false;
  const once = (go: () => void): void => {
    if (isLeft) return;
    isLeft = true;
    go();
  };
  return { back: () => once(back), replaceWith: (path) => once(() => replaceWith(path)), isLeft: () => isLeft };
}
