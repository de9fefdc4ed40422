/*
 * Edits how the payment screen of large tablets looks, inside a section that folds. The values
 * come from the caller and each edit goes back through change as a partial object, so only the
 * open section and the open report are state of this component. The switch for all tablets also
 * feeds the eligibility hook, and its result decides whether the info button and the report dialog
 * are there at all.
 */
import { useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { AccordionSection } from '@/components/rows/AccordionSection';
import { SettingSwitchRow } from '@/components/rows/SettingSwitchRow';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useKioskDisplayEligibility } from '@/features/kiosk/useKioskDisplayEligibility';
import type { TapStyle } from '@/features/terminals/sdk/transactionUi';
import { kioskPositions } from '@/features/terminals/sdk/transactionUi';
import { useTranslate } from '@/translations/useTranslate';
import { Choice } from '../fields/Choice';
import { KioskEligibilityReport } from './KioskEligibilityReport';
import { MarkChoice } from './MarkChoice';
import type { TransactionUiProps } from './types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  line: { display: 'flex', alignItems: 'flex-start', gap: sizing.spacing[20] },
}));

const LABELS = 'labels.hardware.transactionUi';

/**
 * Without as const the values would widen to string, and Choice could no longer hand back the
 * exact 'Left' or 'Right'.
 */
const PIN_OPTIONS = [
  { value: 'Left', label: `${LABELS}.pinAlignmentLeft` },
  { value: 'Right', label: `${LABELS}.pinAlignmentRight` },
] as const;

/** The payment screen of large tablets, which guests use alone. */
export function KioskModeSettings({ value, disabled, change }: TransactionUiProps) {
  const styles = useStyles();
  // The section's title is handed over as finished text, whereas the rows, choices and dialog
  // below get bare translation keys.
  const translate = useTranslate();
  // The setting only gives the first state: the section starts open where the switch is already
  // on. Flipping the switch later neither opens nor folds it.
  const [isExpanded, setIsExpanded] = useState(value.kioskApplyToAllTablets);
  const [isReporting, report] = useState(false);
  // Follows the value in the form, so flipping the switch asks for a new result right away. A
  // falsy result removes both the button and the dialog, which is why the report itself can count
  // on having one.
  const eligibility = useKioskDisplayEligibility(value.kioskApplyToAllTablets);
  // Serves both ways out of the dialog, its own closing and the secondary button; the report has
  // nothing to save or undo.
  const close = () => report(false);
  return (
    <AccordionSection
      isExpanded={isExpanded}
      setIsExpanded={setIsExpanded}
      iconName="tablet"
      title={translate(`${LABELS}.kioskModeTitle`)}
      contentContainerStyle={styles.content}
    >
      <div className={styles.line}>
        <SettingSwitchRow
          label={`${LABELS}.kioskApplyToAllTablets`}
          hint={`${LABELS}.kioskModeHelp`}
          isSelected={value.kioskApplyToAllTablets}
          disabled={disabled}
          handleChange={(kioskApplyToAllTablets) => change({ kioskApplyToAllTablets })}
        />
        {eligibility && (
          <RoundIconButton
            icon="information-outline"
            label={`${LABELS}.kioskEligibility.title`}
            onPress={() => report(true)}
          />
        )}
      </div>
      <MarkChoice
        labels={{ style: `${LABELS}.kioskTapIndicatorStyle`, position: `${LABELS}.kioskTapIndicatorPosition` }}
        positions={kioskPositions}
        style={value.kioskTapIndicatorStyle}
        position={value.kioskTapIndicatorPosition as (typeof kioskPositions)[TapStyle][number]}
        disabled={disabled}
        choose={(kioskTapIndicatorStyle, kioskTapIndicatorPosition) =>
          change({ kioskTapIndicatorStyle, kioskTapIndicatorPosition })
        }
      />
      <Choice
        label={`${LABELS}.kioskPinInputAlignment`}
        options={PIN_OPTIONS}
        value={value.kioskPinInputAlignment}
        disabled={disabled}
        choose={(kioskPinInputAlignment) => change({ kioskPinInputAlignment })}
      />
      {eligibility && (
        <ConfirmModal
          visible={isReporting}
          title={`${LABELS}.kioskEligibility.title`}
          onClose={close}
          onSecondaryPress={close}
          secondaryButtonLabel="labels.button.close"
        >
          <KioskEligibilityReport eligibility={eligibility} />
        </ConfirmModal>
      )}
    </AccordionSection>
  );
}
