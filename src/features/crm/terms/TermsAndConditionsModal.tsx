import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[40] },
}));

/** Where the client can read them; the shop may leave out how a page is reached. */
function openTerms(address: string): void {
  const url = /^https?:\/\//i.test(address) ? address : `https://${address}`;
  if (!window.open(url, '_blank', 'noopener')) void addPosErrorLog(`Cannot open Terms and Conditions URL: ${address}`);
}

/** Does the client agree that their card is used? Null when nobody answers. */
export function TermsAndConditionsModal({ handleChange }: { handleChange: (agrees: boolean | null) => void }) {
  const styles = useStyles();
  const address = useSelector(({ config }) => config.loyalCustomerConfig.termsURL?.textValue?.trim());
  return (
    <ConfirmModal
      visible
      alwaysShowClose
      title="labels.clients.termsAndConditions.notSetTitle"
      onClose={() => handleChange(null)}
      onPrimaryPress={() => handleChange(true)}
      primaryButtonLabel="labels.clients.termsAndConditions.agree"
      onSecondaryPress={() => handleChange(false)}
      secondaryButtonLabel="labels.clients.termsAndConditions.disagree"
      testID="termsAndConditionsModal"
    >
      <div className={styles.content}>
        <TranslatedText as="p" value="labels.clients.termsAndConditions.requirementToUseCard" textAlign="center" />
        {address && (
          <Button
            type="secondary"
            label="labels.clients.termsAndConditions.readAboutTermsAndConditions"
            onPress={() => openTerms(address)}
          />
        )}
      </div>
    </ConfirmModal>
  );
}
