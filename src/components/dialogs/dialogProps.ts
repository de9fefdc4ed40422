import type { ReactNode } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import type { ButtonProps } from '../buttons/Button';
import type { Dismissal } from '../layers/layerStack';

export type DialogButtonProps = Partial<ButtonProps>;

/** The buttons below a dialog; one without a handler isn't drawn. */
export interface DialogFooterProps {
  /** A promise that it answers keeps the button from being pressed again until it has settled. */
  onPrimaryPress?: () => unknown;
  primaryButtonLabel?: PlainTranslationKey;
  primaryDisabled?: boolean;
  /** Win over all the rest. */
  primaryButtonProps?: DialogButtonProps;
  onSecondaryPress?: () => unknown;
  secondaryButtonLabel?: PlainTranslationKey;
  secondaryDisabled?: boolean;
  secondaryButtonProps?: DialogButtonProps;
  /** Stands before the buttons. */
  customFooterComponent?: ReactNode;
}

export interface DialogHeaderProps {
  /** A ready text, or with `translateTitle` a key of the dictionary. */
  title?: string;
  translateTitle?: boolean;
  /** Takes the title's place. */
  titleComponent?: ReactNode;
  onClose?: () => void;
  /** A dialog with buttons has no close button unless this is set. */
  alwaysShowClose?: boolean;
  alwaysHideCloseSign?: boolean;
  /** Shows a mark while the till is offline. */
  requireNetworkConnection?: boolean;
}

export interface DialogProps extends DialogHeaderProps, DialogFooterProps {
  visible: boolean;
  /**
   * Whether Escape, the back key and a press beside the dialog close it. With 'byKey' the press doesn't: it may be a slip,
   * and would lose what was typed.
   */
  dismissable?: boolean | 'byKey';
  /** Called 200 ms after the dialog was hidden. */
  resetState?: () => void;
  testID?: string;
  children?: ReactNode;
}

/** Often only a dialog's last row finds no room: its shade says so even then. */
export const ONE_ROW = 40;

export const hasFooter = (dialog: DialogFooterProps): boolean =>
  Boolean(dialog.onPrimaryPress || dialog.onSecondaryPress || dialog.customFooterComponent);

export const isDismissedBy = (how: Dismissal, dismissable: DialogProps['dismissable'] = true): boolean =>
  dismissable === 'byKey' ? how === 'key' : dismissable;
