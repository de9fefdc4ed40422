/*
 * Shows `ActionButton` in its three types, disabled and with a hint, and then the pair of buttons
 * from `EditDeleteButtons`. The handlers do nothing, so a press shows only the feedback of the
 * button itself.
 */
import { Specimens } from '../gallery/Specimens';
import { ActionButton, ActionButtonType } from './ActionButton';
import { EditDeleteButtons } from './EditDeleteButtons';

const press = () => {};
/**
 * Ready text and not a translation key, which is why the tile that shows it also sets
 * `disableHintTranslation`.
 */
const HINT = 'Tells in a line or two what will happen, and why it can take some time';

/**
 * The disabled tile gets `handlePressDisabled` and no `handlePress`, as the first is the one that
 * a press calls while `disabled` is set. `EditDeleteButtons` needs both flags here, since it
 * leaves out the button of a flag that isn't set.
 */
export default function ActionButtonGallery() {
  return (
    <>
      <Specimens name="Regular, primary, danger">
        <ActionButton buttonIconSource="refresh" buttonLabel="labels.button.tryAgain" handlePress={press} />
        <ActionButton
          actionType={ActionButtonType.Primary}
          buttonIconSource="check"
          buttonLabel="labels.button.apply"
          handlePress={press}
        />
        <ActionButton
          actionType={ActionButtonType.Danger}
          buttonIconSource="delete-outline"
          buttonLabel="labels.button.clearAll"
          handlePress={press}
        />
      </Specimens>
      <Specimens name="Disabled, with a hint">
        <ActionButton disabled buttonIconSource="login" buttonLabel="labels.login" handlePressDisabled={press} />
        <ActionButton
          buttonIconSource="refresh"
          buttonLabel="labels.button.tryAgain"
          buttonHint={HINT}
          disableHintTranslation
          handlePress={press}
        />
      </Specimens>
      <Specimens name="The foot of a device's settings">
        <EditDeleteButtons editable deletable openEditModal={press} openDeleteConfirmationModal={press} />
      </Specimens>
    </>
  );
}
