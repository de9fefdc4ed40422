import { Button } from '@/components/buttons/Button';
import { TextInput } from '@/components/inputs/TextInput';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { terminalPingRequest, terminalSetParametersRequest } from '@/features/terminals/ecr/services';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import { typedAddress } from '../rules/typedAddress';
import type { DeviceFormProps } from '../types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  address: { alignSelf: 'stretch', maxWidth: 400 },
  buttons: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[30] },
}));

/** What can be tried with a terminal that is there. */
function Trials() {
  const styles = useStyles();
  const dispatch = useDispatch();
  return (
    <div className={styles.buttons}>
      <Button
        type="secondary"
        label="labels.settings.terminalPingRequest"
        onPress={() => dispatch(terminalPingRequest())}
      />
      <Button
        type="secondary"
        label="labels.settings.terminalParametersRequest"
        onPress={() => dispatch(terminalSetParametersRequest(true))}
      />
    </div>
  );
}

function Fields({ device, isEditing, change }: DeviceFieldsProps) {
  const styles = useStyles();
  return (
    <>
      <TextInput
        label="labels.hardware.terminalIP"
        keyboardType="numeric"
        value={device.ip ?? ''}
        disabled={!isEditing}
        onTextChange={(_, text) => change((held) => ({ ...held, ip: typedAddress(text) }))}
        style={styles.address}
        testID="terminalIp"
      />
      {!isEditing && <Trials />}
    </>
  );
}

/** The card terminal on the shop's network, or the printer in it: where it is found. */
export const IngenicoSettingsForm = (form: DeviceFormProps) => (
  <DeviceForm {...form} Fields={Fields} isComplete={({ ip }) => !!ip} />
);
