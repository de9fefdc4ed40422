import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useIdCardReader } from '@/features/devices/readers/useIdCardReader';
import { useTranslate } from '@/translations/useTranslate';
import { DeviceForm } from '../DeviceForm';
import type { DeviceFormProps } from '../types';

const useStyles = makeThemedStyles(({ colors, sizing }, isFine: boolean) => ({
  row: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  dot: {
    flexShrink: 0,
    borderRadius: '50%',
    width: 10,
    height: 10,
    background: isFine ? colors.primary : colors.backgroundColors.error,
  },
}));

type StatusText = 'labels.hardware.idCardReaderConnectionStatus' | 'labels.hardware.idCardReaderCardPresenceStatus';

function StatusRow({ text, isFine, status }: { text: StatusText; isFine: boolean; status: string }) {
  const styles = useStyles(isFine);
  return (
    <div className={styles.row}>
      <span className={styles.dot} />
      <TranslatedText value={text} i18nOptions={{ status }} />
    </div>
  );
}

/** There is nothing to set: whoever plugs it in sees whether it works. */
function Fields() {
  const translate = useTranslate();
  const { connected, cardPresent } = useIdCardReader();
  return (
    <>
      <TranslatedText value="labels.hardware.deviceInfo" fontWeight={600} />
      <StatusRow
        text="labels.hardware.idCardReaderConnectionStatus"
        isFine={connected}
        status={translate(connected ? 'labels.hardware.connected' : 'labels.hardware.notConnected')}
      />
      <StatusRow
        text="labels.hardware.idCardReaderCardPresenceStatus"
        isFine={cardPresent}
        status={translate(cardPresent ? 'labels.hardware.idCardPresent' : 'labels.hardware.idCardNotPresent')}
      />
      <TranslatedText value="labels.hardware.idCardReaderPowerManagementInfo" size="sm" accent="secondary" />
    </>
  );
}

export const IdCardReaderSettingsForm = (form: DeviceFormProps) => <DeviceForm {...form} Fields={Fields} />;
