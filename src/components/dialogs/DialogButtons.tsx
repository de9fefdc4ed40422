/*
 * Draws the row below a dialog: the caller's own part first, then the cancelling and the
 * confirming button, each only where its handler was given. A confirming press goes through
 * `useConfirm`, which lets no second one in while the work runs; a cancelling press goes straight
 * to its handler.
 */
import type { ButtonProps } from '../buttons/Button';
import { Button } from '../buttons/Button';
import type { DialogFooterProps } from './dialogProps';
import { useConfirm } from './useConfirm';

function ConfirmButton({ onPrimaryPress, ...dialog }: DialogFooterProps) {
  const { onPress, isRunning } = useConfirm(onPrimaryPress);
  // Spread last, the caller's button props win over the label and the disabled flag. An `onPress`
  // among them doesn't: the guarded one is set after them below.
  const button = {
    label: dialog.primaryButtonLabel ?? 'labels.button.confirm',
    disabled: dialog.primaryDisabled,
    ...dialog.primaryButtonProps,
  } as ButtonProps;
  return (
    <Button
      {...button}
      onPress={onPress}
      loading={isRunning || button.loading}
      testID={button.testID ?? (dialog.primaryDisabled ? 'modal-confirm-button-disabled' : 'modal-confirm-button')}
    />
  );
}

/** Cancelling always works, even while the confirmed work goes on: `loading` is only a look here. */
function CancelButton({ onSecondaryPress, ...dialog }: DialogFooterProps) {
  const button = {
    label: dialog.secondaryButtonLabel ?? 'labels.button.cancel',
    disabled: dialog.secondaryDisabled,
    // Unlike the confirming button's, this handler gives way to an `onPress` in
    // `secondaryButtonProps`.
    onPress: () => onSecondaryPress?.(),
    ...dialog.secondaryButtonProps,
  } as ButtonProps;
  return (
    <Button
      type="secondary"
      busy={false}
      {...button}
      testID={
        button.testID ?? (dialog.secondaryDisabled ? 'modal-secondary-button-disabled' : 'modal-secondary-button')
      }
    />
  );
}

interface DialogButtonsProps extends DialogFooterProps {
  /** Keeps the answers together when a third button leaves them no room in its row. */
  answersStyle?: string;
}

export function DialogButtons({ answersStyle, ...dialog }: DialogButtonsProps) {
  const answers = (
    <>
      {dialog.onSecondaryPress && <CancelButton {...dialog} />}
      {dialog.onPrimaryPress && <ConfirmButton {...dialog} />}
    </>
  );
  // Without a custom part or a confirming button the answers need no wrapper, and stay direct
  // children of the row.
  const areTogether = Boolean(answersStyle && dialog.customFooterComponent && dialog.onPrimaryPress);
  return (
    <>
      {dialog.customFooterComponent}
      {areTogether ? <div className={answersStyle}>{answers}</div> : answers}
    </>
  );
}
