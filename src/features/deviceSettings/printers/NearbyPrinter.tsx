import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';

/** What the searches for Bluetooth printers take. */
export interface BluetoothSearchProps {
  chosen: { address: string; name: string } | null;
  /** `printer` is what its record shall hold of it, beside the kind. */
  choose: (address: string, printer: object) => void;
  forget: () => void;
}

interface NearbyPrinterProps {
  name: string;
  address: string;
  /** The strength of its signal. */
  rssi?: number;
  isChosen: boolean;
  /** Connects it, or lets go of it; left out, it is only shown. */
  onPress?: () => unknown;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  printer: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], width: 420, maxWidth: '100%' },
  texts: { display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 },
}));

export function NearbyPrinter({ name, address, rssi, isChosen, onPress }: NearbyPrinterProps) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  return (
    <div className={styles.printer}>
      {isChosen ? <Icon name="bluetooth-connect" color={colors.general.active} /> : <Icon name="bluetooth" />}
      <div className={styles.texts}>
        <ThemedText fontWeight={600}>{name || '-'}</ThemedText>
        <ThemedText size="sm" accent="secondary">{`MAC: ${address}`}</ThemedText>
        {rssi !== undefined && <ThemedText size="sm" accent="secondary">{`RSSI: ${rssi}`}</ThemedText>}
      </div>
      {onPress && (
        <Button
          type="secondary"
          size="medium"
          label={isChosen ? 'labels.hardware.disconnect' : 'labels.hardware.connect'}
          onPress={onPress}
        />
      )}
    </div>
  );
}
