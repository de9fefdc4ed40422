/** The last time that a client's card was loaded with money from a bank card. */
export interface TakenTopUp {
  /** When the terminal payment began: not every terminal has a number for one. */
  transactionId: string;
  clientCardId: number;
  amount: number;
}

export interface TopUpsState {
  last: TakenTopUp | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'TopUps/TAKEN': { topUp: TakenTopUp };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    topUps: TopUpsState;
  }
}
