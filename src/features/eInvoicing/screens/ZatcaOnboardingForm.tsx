import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { apiError, wasTurnedDown } from '@/core/api/errors';
import { getDeviceInfo } from '@/core/platform/deviceInfo';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { onboardZatca } from '@/features/cashpoint/operations/zatca';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { OnboardingFields } from '../rules/onboardingFields';
import { bodyOf, isComplete, knownFields, OTP_LENGTH } from '../rules/onboardingFields';

interface Section {
  title: PlainTranslationKey;
  fields: { name: keyof OnboardingFields; label: PlainTranslationKey }[];
}

const SECTIONS: readonly Section[] = [
  {
    title: 'labels.zatca.deviceInfo',
    fields: [
      { name: 'model', label: 'labels.zatca.model' },
      { name: 'identifier', label: 'labels.zatca.identifier' },
    ],
  },
  {
    title: 'labels.zatca.orgInfo',
    fields: [
      { name: 'orgName', label: 'labels.zatca.orgName' },
      { name: 'vatNumber', label: 'labels.zatca.vatNumber' },
      { name: 'branchName', label: 'labels.zatca.branchName' },
      { name: 'branchAddress', label: 'labels.zatca.branchAddress' },
      { name: 'industryName', label: 'labels.zatca.industryName' },
    ],
  },
  {
    title: 'labels.zatca.fatooraPortalVerification',
    fields: [{ name: 'otp', label: 'labels.zatca.otpFromFatoora' }],
  },
];

const useStyles = makeThemedStyles(({ sizing }) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
}));

/** What the back office has against it, in its own words. */
const reasonsOf = (error: unknown): string => {
  const messages = wasTurnedDown(error) ? apiError(error)?.response?.data.error?.messages : undefined;
  const texts = messages?.map(({ text }) => text);
  return texts?.[0] ? texts.filter(Boolean).join(', ') : '';
};

const digitsOnly = (typed: string): string => typed.replace(/\D/g, '').slice(0, OTP_LENGTH);

/** Registers this till with the tax office. It lives as long as it is open. */
export function ZatcaOnboardingForm({ isRenewal, onClose }: { isRenewal: boolean; onClose: () => void }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const translate = useTranslate();
  const cashpointId = useSelector((state) => state.cashpoint.assigned?.cashpointId);
  const [fields, setFields] = useState(() => knownFields(store.getState(), ''));
  const [reasons, setReasons] = useState('');
  useEffect(() => {
    void getDeviceInfo().then(({ model = '' }) => setFields((held) => ({ ...held, model: held.model || model })));
  }, []);
  const till = cashpointId ? `POS${String(cashpointId).padStart(3, '0')}` : '';
  const title = translate(isRenewal ? 'labels.zatca.renew' : 'labels.zatca.onboard');

  async function submit(): Promise<void> {
    setReasons('');
    try {
      await dispatch(onboardZatca(bodyOf(fields)));
    } catch (error) {
      setReasons(reasonsOf(error));
      showToaster('labels.zatca.onboardingFailed', { type: 'error' });
      return;
    }
    showToaster('labels.zatca.onboardingSuccess', { type: 'success' });
    onClose();
  }

  return (
    <ConfirmModal
      visible
      dismissable={false}
      translateTitle={false}
      title={`${title} ${till}`}
      primaryButtonLabel="labels.button.confirm"
      primaryDisabled={!isComplete(fields)}
      onPrimaryPress={submit}
      secondaryButtonLabel="labels.button.cancel"
      onSecondaryPress={onClose}
    >
      <div className={styles.form}>
        {reasons && (
          <ThemedText accent="error" fontWeight={600}>
            {reasons}
          </ThemedText>
        )}
        {SECTIONS.map((section) => (
          <section key={section.title} className={styles.form}>
            <TranslatedText value={section.title} fontWeight={600} />
            {section.fields.map(({ name, label }) => (
              <TextInput<keyof OnboardingFields>
                key={name}
                property={name}
                label={label}
                value={fields[name]}
                accept={name === 'otp' ? digitsOnly : undefined}
                keyboardType={name === 'otp' ? 'number-pad' : 'default'}
                returnKeyType={name === 'otp' ? 'done' : 'next'}
                onTextChange={(property, text) => setFields((held) => ({ ...held, [property]: text }))}
                testID={`zatca-${name}`}
              />
            ))}
          </section>
        ))}
      </div>
    </ConfirmModal>
  );
}
