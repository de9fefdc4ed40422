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

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  footer: {
    // In sight however long the form is, over the room that it leaves for focus rings. Beside a phone's keyboard the
    // fields need the place.
    ...(isMobile ? {} : { position: 'sticky', zIndex: 1, bottom: -6, background: colors.backgroundColors.lighter }),
    display: 'flex',
    justifyContent: 'space-between',
    gap: sizing.spacing[60],
    paddingTop: 20,
    paddingBottom: 8,
  },
}));

/** Back and confirm below the step of a form. */
export function ModalFooter({ handleBack, handleSave, isSaveDisabled = false, loading = false }: ModalFooterProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const { onPress, isRunning } = useConfirm(handleSave);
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
