import { SectionSubHeader } from '@/components/rows/SectionSubHeader';
import { SettingSwitchRow } from '@/components/rows/SettingSwitchRow';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { service } from '@/core/services';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setConfigWithPath } from '@/features/config/actions';
import { ThemeChoice } from './ThemeChoice';

declare module '@/core/services' {
  interface OptionalServices {
    /** Asks to use the camera; there only where there is one. Settles when the user has answered. */
    requestCamera: () => Promise<boolean>;
  }
}

type Switch = 'enableProductScanWithCamera' | 'cameraScanContinuousMode' | 'cameraScanConvertUPCAToEan13';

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
  const requestCamera = service('requestCamera');
  const scanning = useSwitch('enableProductScanWithCamera');
  const continuous = useSwitch('cameraScanContinuousMode');
  const conversion = useSwitch('cameraScanConvertUPCAToEan13');
  const switchScanning = async (isOn: boolean): Promise<void> => {
    // The setting stands whatever the answer: the system asks again when the camera is used.
    if (isOn) await requestCamera?.().catch(() => false);
    scanning.handleChange(isOn);
  };
  return (
    <>
      {requestCamera && (
        <SettingSwitchRow
          label="labels.camera.useCameraScan"
          isSelected={scanning.isSelected}
          handleChange={switchScanning}
        />
      )}
      {requestCamera && scanning.isSelected && (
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

/** How the till looks and behaves on this device. */
export function AppSettingsTab() {
  const styles = useStyles();
  return (
    <div className={styles.tab}>
      <SectionSubHeader text="labels.settings.theme" />
      <ThemeChoice />
      <SectionSubHeader text="labels.settings.additionalSettings" />
      <CameraSwitches />
    </div>
  );
}
