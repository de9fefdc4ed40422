/** What becomes of one payment or reversal at a card terminal; as it should where nothing stands. */
export interface Course {
  /** The bank says no. */
  declines?: boolean;
  /** The card holds no more than this, in cents. */
  holds?: number;
  /** What the guest adds at the terminal, in cents. */
  tip?: number;
  /** How long the guest takes. */
  takes?: number;
  /** The connection breaks once the card is charged: nobody at the till hears of it. */
  answerLost?: boolean;
  /** The connection breaks with the request, and nothing is charged. */
  requestLost?: boolean;
  /** Too late to cancel. */
  refusesCancel?: boolean;
}

/** The one guest at a terminal. */
export interface CardGuest {
  readonly isThere: boolean;
  /** False when somebody cancels it before the guest is done. */
  pay: (course: Course) => Promise<boolean>;
  /** False when it is too late for that. */
  cancel: () => boolean;
}

/** `reading` is called when the card goes into the terminal: half of the time has gone by then. */
export function createCardGuest(reading: () => void = () => {}): CardGuest {
  let underWay: { refusesCancel: boolean; cancel: () => void } | null = null;
  return {
    get isThere() {
      return underWay !== null;
    },
    pay: ({ takes = 0, refusesCancel = false }) =>
      new Promise((resolve) => {
        const done = (isPaid: boolean) => {
          underWay = null;
          clearTimeout(timer);
          clearTimeout(half);
          resolve(isPaid);
        };
        const timer = setTimeout(() => done(true), takes);
        const half = setTimeout(reading, takes / 2);
        underWay = { refusesCancel, cancel: () => done(false) };
      }),
    cancel() {
      if (underWay?.refusesCancel) return false;
      underWay?.cancel();
      return true;
    },
  };
}
