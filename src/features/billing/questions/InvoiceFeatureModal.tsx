import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { Icon } from '@/components/icons/Icon';
import { TextInput } from '@/components/inputs/TextInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { MAX_FEATURE_LENGTH } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { useSetting } from '@/features/config/useSetting';
import { BarcodeScannerModal } from '@/features/devices/camera/BarcodeScannerModal';
import { useHasCamera } from '@/features/devices/camera/cameraAccess';
import { useTranslate } from '@/translations/useTranslate';
import { bookingOf, isFeatureAcceptable, partsOfPass } from './rules/featureText';

interface InvoiceFeatureModalProps {
  /** The caller keeps the text, and lets it be confirmed once `isFeatureAcceptable` says so. */
  invoiceFeature: string;
  handleFeatureChange: (text: string) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  pass: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[40],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[40],
  },
  passText: { flex: 1, minWidth: 0, whiteSpace: 'pre-line', overflowWrap: 'anywhere' },
}));

const takeShort = (typed: string): string | null => (typed.length <= MAX_FEATURE_LENGTH ? typed : null);

function ScannedPass({ pass, onClear }: { pass: string; onClear: () => void }) {
  const styles = useStyles();
  return (
    <div className={styles.pass}>
      <Icon name="airplane-ticket" />
      <ThemedText style={styles.passText} numberOfLines={20}>
        {partsOfPass(pass).join('\n')}
      </ThemedText>
      <RoundIconButton type="flat" icon="close" label="labels.button.clearAll" onPress={onClear} />
    </div>
  );
}

/** What tells a bill from others: typed, picked from what the shop often needs, or read from a boarding pass. */
export function InvoiceFeatureModal({ invoiceFeature, handleFeatureChange }: InvoiceFeatureModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const mandatory = useSetting('featureMandatory');
  const readsPasses = useSetting('boardingPassToFeature');
  const features = useSelector((state) => state.invoices.invoiceFeatures);
  const [pass, setPass] = useState('');
  const hasCamera = useHasCamera();
  const [isScanning, setScanning] = useState(false);
  const isTooShort = mandatory.minLength > 0 && !isFeatureAcceptable(invoiceFeature, mandatory);

  const clear = (): void => {
    setPass('');
    handleFeatureChange('');
  };
  const read = (code: string): void => {
    const scanned = code.trim();
    if (!scanned) return;
    setPass(scanned);
    const booking = bookingOf(scanned);
    if (booking) handleFeatureChange(booking);
  };

  return (
    <div className={styles.panel}>
      <TextInput
        label="labels.invoiceFeature"
        value={invoiceFeature}
        accept={takeShort}
        onTextChange={(_property, text) => handleFeatureChange(text)}
        onBlur={() => handleFeatureChange(invoiceFeature.trim())}
        error={isTooShort}
        hintMessage={
          isTooShort ? translate('labels.invoiceFeatureMinLength', { minLength: mandatory.minLength }) : undefined
        }
        rightIcon={invoiceFeature ? 'close' : undefined}
        rightIconPress={clear}
        testID="invoiceFeatureInput"
      />
      {readsPasses && hasCamera && (
        <Button
          type="secondary"
          leftIcon="qr-code-scanner"
          label="labels.scanWithCamera"
          onPress={() => setScanning(true)}
        />
      )}
      <BarcodeScannerModal open={isScanning} onClose={() => setScanning(false)} onScan={read} />
      {pass ? (
        <ScannedPass pass={pass} onClear={clear} />
      ) : (
        features.map(({ featureId, feature }) => (
          <SelectableListItem
            key={featureId}
            title={feature}
            selected={feature === invoiceFeature}
            hideUnselectedMarker
            onSelect={() => handleFeatureChange(feature)}
            testID={`item-${feature}`}
          />
        ))
      )}
    </div>
  );
}
