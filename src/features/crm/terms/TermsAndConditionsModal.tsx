/*
 * Asks in a dialog whether the client agrees to the terms, offers a link to read them, and reports
 * the answer through handleChange. The dialog is visible for as long as it is mounted, so the
 * caller has to take it away after an answer.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import { TermsLink } from './TermsLink';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[40] },
}));

/** Does the client agree that their card is used? Null when nobody answers. */
export function TermsAndConditionsModal({ handleChange }: { handleChange: (agrees: boolean | null) => void }) {
  const styles = useStyles();
  // TermsLink shows its label untranslated, so the text is translated here.
  const translate = useTranslate();
  // Closing reports null and not false, so the caller can tell a dismissed question from a
  // refusal.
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
        <TermsLink label={translate('labels.clients.termsAndConditions.readAboutTermsAndConditions')} />
      </div>
    </ConfirmModal>
  );
}
