import { Checkbox } from '@/components/controls/Checkbox';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { GDPR_AGREED, GDPR_REFUSED } from '@/core/constants/codes';
import { isRightToLeft } from '@/translations/direction';
import { useTranslate } from '@/translations/useTranslate';
import { TermsLink, useTermsAddress } from '../terms/TermsLink';

interface TermsFieldProps {
  value: unknown;
  onChange: (fields: { termsAccepted: number }) => void;
  disabled: boolean;
  error: boolean;
  testID: string;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  field: {
    gridColumn: '1 / -1',
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'left',
    gap: sizing.spacing[10],
  },
  /** Goes on in the line of the sentence. */
  link: { paddingInline: 0 },
}));

/** Whether the client agrees to the terms, which can be read from here. */
export function TermsField({ value, onChange, ...look }: TermsFieldProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const hasLink = !!useTermsAddress();
  const agreement = translate('labels.clients.termsAndConditions.agreement').trim();
  const terms = translate('labels.clients.termsAndConditions.link');
  const sentence = `${agreement} ${terms} *`;
  return (
    // The link ends the sentence, on whichever side that is.
    <div className={styles.field} dir={isRightToLeft(sentence) ? 'rtl' : undefined}>
      <Checkbox
        {...look}
        translateLabel={false}
        label={hasLink ? agreement : sentence}
        aria-label={sentence}
        checked={value === GDPR_AGREED}
        onChange={(agrees) => onChange({ termsAccepted: agrees ? GDPR_AGREED : GDPR_REFUSED })}
      />
      <TermsLink type="text" size="small" style={styles.link} label={`${terms} *`} />
    </div>
  );
}
