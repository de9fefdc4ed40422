/*
 * Makes the actions that hand the store new function panel buttons, for the POS and the waiter.
 */
import type { FunctionPanelButton } from './types';

export const setPosFunctionPanelButtons = (buttons: FunctionPanelButton[]) =>
  ({ type: 'SET_POS_FUNCTION_PANEL_BUTTONS', buttons }) as const;

export const setWaiterFunctionPanelButtons = (buttons: FunctionPanelButton[]) =>
  ({ type: 'SET_WAITER_FUNCTION_PANEL_BUTTONS', buttons }) as const;
