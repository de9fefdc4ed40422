import { Button } from '../buttons/Button';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useConfirm } from './useConfirm';

interface ModalFooterProps {
  handleBack: () => void;
  handleSave: () => unknown;
  isSaveDisabled?: boolean;
  loading?: boolean;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  footer: {
    display: 'flex',
    justifyContent: 'space-between',
    gap: sizing.spacing[60],
    paddingTop: 20,
    paddingBottom: 8,
  },
}));

/** Back and confirm below the step of a form. */
export function ModalFooter({ handleBack, handleSave, isSaveDisabled = false, loading = false }: ModalFooterProps) {
  const styles = useStyles();
  const { onPress, isRunning } = useConfirm(handleSave);
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return (
    <footer className={styles.footer}>
      <Button
        type="secondary"
        label="labels.button.back"
        leftIcon="chevron-left"
        onPress={handleBack}
        disabled={loading || isRunning}
        maxWidth={isMobile}
      />
      <Button
        label="labels.button.confirm"
        onPress={onPress}
        disabled={isSaveDisabled}
        loading={loading || isRunning}
        maxWidth={isMobile}
      />
    </footer>
  );
}
