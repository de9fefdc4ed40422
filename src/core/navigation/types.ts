export interface NavigationState {
  /** "KDS" or "WebOrders" in any letters, or the path of one web order. */
  redirectTo: string | null;
  /** For the screen that opens. */
  routeState: unknown;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Navigation/REDIRECT': { to: string | null; state: unknown };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    navigation: NavigationState;
  }
}
