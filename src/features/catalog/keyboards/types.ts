/** The buttons that the back office lays out: where products are sold, and the functions beside them. */
export interface SubPanel {
  kbdLayoutId: number;
  displayText: string;
  /** In pixels; 0 or missing: the usual height. */
  buttonHeight?: number | null;
  colCount?: number | null;
  fontSize?: number | null;
}

export interface Keyboard extends SubPanel {
  /** Of the link between the keyboard and this cashpoint: it goes when the cashpoint loses the keyboard. */
  rowId: number;
  layoutType: number;
  sortOrder: number;
  backgroundColor?: string | null;
}

export interface KeyboardButton {
  buttonId: number;
  kbdLayoutId: number;
  buttonKind: number;
  /** A product, a product group, a sub panel or a function, by the button's kind. */
  objectId: number;
  displayText: string;
  sortOrder: number;
  /** A picture as base64. */
  btnImage?: string | null;
  textColor?: string | null;
  backgroundColor?: string | null;
}

/** A button of the function panel, with what its function or payment type brings along. */
export interface FunctionPanelButton extends KeyboardButton {
  itemText?: string;
  translateValue?: boolean;
  icon?: string;
  reversedIcon?: boolean;
  paymentType?: number;
}

export interface KeyboardsState {
  keyboards: Keyboard[];
  /** The buttons of all keyboards. */
  keyboardLayouts: KeyboardButton[];
  subPanels: SubPanel[];
  subPanelButtons: Readonly<Record<string, readonly KeyboardButton[]>>;
  posFunctionPanelButtons: FunctionPanelButton[];
  /** Those that the rights of whoever works here leave. */
  waiterFunctionPanelButtons: FunctionPanelButton[];
}

declare module '@/core/store/actions' {
  interface Actions {
    LOAD_KEYBOARDS_REQUEST: object;
    LOAD_KEYBOARDS_SUCCESS: { data: Keyboard[] };
    LOAD_KEYBOARDS_FAIL: object;
    LOAD_LAYOUTS_REQUEST: object;
    LOAD_LAYOUTS_SUCCESS: { data: KeyboardButton[] };
    LOAD_LAYOUTS_FAIL: object;
    'Keyboards/LOAD_SUB_PANELS_SUCCESS': { panels: SubPanel[] };
    'Keyboards/LOAD_SUB_PANEL_BUTTONS_SUCCESS': { buttons: KeyboardsState['subPanelButtons'] };
    SET_POS_FUNCTION_PANEL_BUTTONS: { buttons: FunctionPanelButton[] };
    SET_WAITER_FUNCTION_PANEL_BUTTONS: { buttons: FunctionPanelButton[] };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    keyboards: KeyboardsState;
  }
}
