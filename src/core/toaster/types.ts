export type ToasterType = 'normal' | 'success' | 'warning' | 'danger';

export interface ToasterOptions {
  /** "error" is another word for "danger". */
  type?: ToasterType | 'error';
  /** Milliseconds on the screen: 3000 when missing, 0 until somebody closes it. */
  duration?: number;
  /**
   * For what nobody else will say, such as money that a guest still gets: it stays until somebody closes it, and is there
   * again after a restart. It can't be pressed then.
   */
  untilRead?: true;
  /** What a message with `untilRead` tells of, when it makes an earlier one about the same untrue: that one goes. */
  about?: string;
  placement?: 'top' | 'bottom';
  icon?: string;
  /** A second line, shown as it is. */
  subMessage?: string;
  /** Called with the toast's id; without it the toast can't be pressed. */
  onPress?: (id: string) => void;
  onClose?: () => void;
}

/** One message on the screen. */
export interface Toaster extends ToasterOptions {
  id: string;
  /** In the language that was in use when it was raised. */
  message: string;
  type: ToasterType;
}

export interface ToasterState {
  toasts: Toaster[];
  estVatChangeWarningVisible: boolean;
  estVatChangeWarningMuted: boolean;
}

export interface UnreadMessagesState {
  list: readonly Toaster[];
}

declare module '@/core/store/actions' {
  interface Actions {
    TOASTER_APPEAR: { toast: Toaster };
    CLEAR_TOASTER: { id: string };
    'Toaster/SHOW_EST_VAT_WARNING': object;
    'Toaster/CLEAR_EST_VAT_WARNING': object;
    'Toaster/MUTE_EST_VAT_WARNING': object;
    'Toaster/UN_MUTE_EST_VAT_WARNING': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    toaster: ToasterState;
    unreadMessages: UnreadMessagesState;
  }
}
