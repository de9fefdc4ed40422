/*
 * Renders an eligibility result that the caller has already worked out; no rule is evaluated here.
 * The conditions are split by their prerequisite flag into two lists, and below them come the
 * verdict, up to two warnings, the orientation and a closing note. Label keys are put together
 * from ROOT and the condition's id or the verdict, so a new id or verdict needs a translation
 * under that root.
 */
import { Badge } from '@/components/small/Badge';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import {
  formatKioskConditionThreshold,
  formatKioskConditionValue,
  KIOSK_ELIGIBILITY_LABEL_ROOT as ROOT,
} from '@/features/kiosk/rules/conditionTexts';
import type { KioskCondition, KioskEligibility } from '@/features/kiosk/types';
import { useTranslate } from '@/translations/useTranslate';

const useStyles = makeThemedStyles(({ sizing }) => ({
  report: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  row: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[20] },
  name: { flex: '1 1 200px' },
}));

function Condition({ condition }: { condition: KioskCondition }) {
  const styles = useStyles();
  const translate = useTranslate();
  const { id, passed } = condition;
  // An empty or missing text is dropped by filter(Boolean) below, so the dot only stands between
  // two texts and a single one is shown without it.
  const texts = [formatKioskConditionValue(condition, translate), formatKioskConditionThreshold(condition, translate)];
  return (
    <li className={styles.row}>
      <TranslatedText value={`${ROOT}.conditions.${id}`} accent={passed ? 'primary' : 'error'} style={styles.name} />
      <ThemedText size="sm" accent="secondary">
        {texts.filter(Boolean).join(' · ')}
      </ThemedText>
      <Badge type={passed ? 'success' : 'error'} label={translate(passed ? `${ROOT}.pass` : `${ROOT}.fail`)} />
    </li>
  );
}

/** Why the large payment screen applies to this device, or doesn't. */
export function KioskEligibilityReport({ eligibility }: { eligibility: KioskEligibility }) {
  const styles = useStyles();
  // The verdict picks the wording, while kioskModeApplies only picks its colour. The two warnings
  // don't depend on each other, so both can show at once.
  const { conditions, kioskModeApplies, verdict, nativeDisagreement, tapToPayUnreachable, isLandscape } = eligibility;
  // Keeps the order of the conditions; the empty array makes flatMap leave out those of the other
  // group. A group without conditions still shows its heading, above an empty list.
  const list = (isPrerequisite: boolean) => (
    <ul className={styles.report}>
      {conditions.flatMap((each) =>
        each.prerequisite === isPrerequisite ? <Condition key={each.id} condition={each} /> : [],
      )}
    </ul>
  );
  return (
    <div className={styles.report}>
      <TranslatedText as="h3" value={`${ROOT}.prerequisitesTitle`} fontWeight={600} />
      {list(true)}
      <TranslatedText as="h3" value={`${ROOT}.kioskConditionsTitle`} fontWeight={600} />
      {list(false)}
      <TranslatedText
        value={`${ROOT}.verdicts.${verdict}`}
        fontWeight={700}
        accent={kioskModeApplies ? 'primary' : 'secondary'}
      />
      {nativeDisagreement && <TranslatedText value={`${ROOT}.nativeDisagreement`} accent="error" />}
      {tapToPayUnreachable && <TranslatedText value={`${ROOT}.tapToPayUnreachable`} accent="error" />}
      <TranslatedText
        value={isLandscape ? `${ROOT}.orientationLandscape` : `${ROOT}.orientationPortrait`}
        size="sm"
        accent="secondary"
      />
      <TranslatedText value={`${ROOT}.sdkDecidesNote`} size="sm" accent="secondary" />
    </div>
  );
}
