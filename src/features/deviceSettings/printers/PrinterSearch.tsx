/*
 * Shows a running network search and lets the user pick an address from it. The search itself
 * lives in usePrinterSearch, whose progress is drawn here as it grows: own address, number found
 * and the list. One button stops the search or starts it again, depending on whether it runs.
 * Picking a printer hands its address to the parent, which decides what becomes of the search
 * view.
 */
import { Button } from '@/components/buttons/Button';
import { Icon } from '@/components/icons/Icon';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import { usePrinterSearch } from './usePrinterSearch';

interface PrinterSearchProps {
  /** The address that is set so far. */
  chosen: string | undefined;
  /**
   * Gets the address alone; the port in the subtitle is for the eye.
   */
  choose: (ip: string) => void;
}

/**
 * The status row may wrap and its text takes the free width, so the button stays usable on a
 * narrow screen. The list sheds the browser's own margin, padding and bullets.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  search: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30], width: 420, maxWidth: '100%' },
  status: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[25] },
  text: { flex: 1 },
  list: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[20],
    margin: 0,
    padding: 0,
    listStyle: 'none',
  },
}));

/** The printers that answer in the shop's network, each as soon as it does. */
export function PrinterSearch({ chosen, choose }: PrinterSearchProps) {
  const styles = useStyles();
  const translate = useTranslate();
  // Nothing here calls start except the button.
  const { progress, isRunning, start, stop } = usePrinterSearch();
  const { found, localIp, cidrBits } = progress;
  return (
    <div className={styles.search}>
      <div className={styles.status}>
        {isRunning ? <Spinner /> : <Icon name="check" />}
        <ThemedText style={styles.text}>
          {translate('labels.hardware.scanning')}
          <strong>
            {localIp && `${localIp}/${cidrBits} - `}
            {`${translate('labels.hardware.found')}: ${found.length}`}
          </strong>
        </ThemedText>
        <Button
          type="secondary"
          size="medium"
          label={isRunning ? 'labels.hardware.stopScan' : 'labels.hardware.rescan'}
          onPress={isRunning ? stop : () => void start()}
        />
      </div>
      <ul className={styles.list}>
        {found.map(({ ipAddress, port, deviceName }) => (
          <li key={ipAddress}>
            <SelectableListItem
              icon="printer"
              title={deviceName ?? translate('labels.hardware.unknownDevice')}
              subtitle={`${ipAddress}:${port}`}
              selected={ipAddress === chosen}
              onSelect={() => choose(ipAddress)}
            />
          </li>
        ))}
      </ul>
      {found.length === 0 && (
        <TranslatedText value={isRunning ? 'labels.hardware.lookingForPrinters' : 'labels.hardware.noPrintersFound'} />
      )}
    </div>
  );
}
