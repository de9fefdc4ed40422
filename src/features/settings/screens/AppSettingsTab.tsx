import { SectionSubHeader } from '@/components/rows/SectionSubHeader';
import { SettingSwitchRow } from '@/components/rows/SettingSwitchRow';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { isWeb } from '@/core/platform/platform';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setConfigWithPath } from '@/features/config/actions';
import { requestCamera, useHasCamera } from '@/features/devices/camera/cameraAccess';
import { ThemeChoice } from './ThemeChoice';

type Switch =
  'enableProductScanWithCamera' | 'cameraScanContinuousMode' | 'cameraScanConvertUPCAToEan13' | 'statusBubbleVisible';

const useStyles = makeThemedStyles(({ sizing }) => ({
  tab: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[40],
    height: '100%',
    padding: sizing.spacing[50],
    overflowY: 'auto',
  },
}));

/** A setting of this device that is on or off. */
function useSwitch(name: Switch) {
  const dispatch = useDispatch();
  const isSelected = useSelector((state) => state.localConfig[name]);
  const handleChange = (isOn: boolean): void => void dispatch(setConfigWithPath([name], isOn));
  return { isSelected, handleChange };
}

function CameraSwitches() {
  const hasCamera = useHasCamera();
  const scanning = useSwitch('enableProductScanWithCamera');
  const continuous = useSwitch('cameraScanContinuousMode');
  const conversion = useSwitch('cameraScanConvertUPCAToEan13');
  const switchScanning = async (isOn: boolean): Promise<void> => {
    // The setting stands whatever the answer: the system asks again when the camera is used.
    if (isOn) await requestCamera();
    scanning.handleChange(isOn);
  };
  return (
    <>
      {hasCamera && (
        <SettingSwitchRow
          label="labels.camera.useCameraScan"
          isSelected={scanning.isSelected}
          handleChange={switchScanning}
        />
      )}
      {hasCamera && scanning.isSelected && (
        <SettingSwitchRow
          {...continuous}
          label="labels.camera.continuousScan"
          hint="labels.camera.continuousScanDescription"
        />
      )}
      <SettingSwitchRow
        {...conversion}
        label="labels.camera.convertCameraBarcodeToEan13"
        disabled={!scanning.isSelected}
      />
    </>
  );
}

/** On a handheld the system's own bar tells how the till stands, unless somebody wants to see a strip over the screens. */
function StatusSwitch() {
  const strip = useSwitch('statusBubbleVisible');
  return (
    <SettingSwitchRow {...strip} label="labels.settings.showAppStatus" hint="labels.settings.statusBubbleDescription" />
  );
}

/** How the till looks and behaves on this device. */
export function AppSettingsTab() {
  const styles = useStyles();
  return (
    <div className={styles.tab}>
      <SectionSubHeader text="labels.settings.theme" />
      <ThemeChoice />
      <SectionSubHeader text="labels.settings.additionalSettings" />
      {!isWeb && <StatusSwitch />}
      <CameraSwitches />
    </div>
  );
}
