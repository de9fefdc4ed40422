/*
 * Shows the rows of this folder side by side in their different states, along with badges and
 * spinners, to be looked at and tried out. Each group keeps a single state and hands it to all its
 * controls, so using one of them changes the others too.
 */
import { useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { Badge } from '../small/Badge';
import { Spinner } from '../small/Spinner';
import { AccordionSection } from './AccordionSection';
import { CollapsibleSectionHeader } from './CollapsibleSectionHeader';
import { InfoNote } from './InfoNote';
import { LabeledCheckbox } from './LabeledCheckbox';
import { LabelledSwitch } from './LabelledSwitch';
import { SectionSubHeader } from './SectionSubHeader';

/**
 * Shows where texts wrap or are cut off.
 */
const LONG = 'A text much longer than any phone is wide, as some translations are in practice';

function Switches() {
  const [on, setOn] = useState(true);
  // `as const` keeps `translateLabel` at the literal false instead of any boolean, which marks the
  // labels below as ready texts and not as translation keys.
  const row = { translateLabel: false, value: on, onValueChange: setOn } as const;
  return (
    <Specimens inColumn name="Switches with a text: usual, long, disabled, busy">
      <LabelledSwitch {...row} label="Keep the scanner open" />
      <LabelledSwitch {...row} label={LONG} />
      <LabelledSwitch {...row} label="Keep the scanner open" disabled />
      <LabelledSwitch {...row} label="Keep the scanner open" loading />
      <LabeledCheckbox
        checkboxProps={{ checked: on, onChange: setOn }}
        translateProps={{ value: 'labels.dataLoadingErrorMessage' }}
      />
    </Specimens>
  );
}

function Sections() {
  // Header and card open and close together. The card takes the setter as it is, since it calls it
  // with a function; the header's `onToggle` gets no value, so the new one is worked out there.
  const [isExpanded, setIsExpanded] = useState(true);
  return (
    <Specimens inColumn name="Sections">
      <SectionSubHeader text="labels.bills" />
      <CollapsibleSectionHeader
        title="New"
        orderCount={3}
        isExpanded={isExpanded}
        onToggle={() => setIsExpanded(!isExpanded)}
        index={0}
      />
      <AccordionSection
        isExpanded={isExpanded}
        setIsExpanded={setIsExpanded}
        iconName="printer-outline"
        title="Kitchen printer"
        description={LONG}
      >
        <InfoNote isTranslationNeeded={false} text="Last order sent at 12:30" />
      </AccordionSection>
    </Specimens>
  );
}

export default function RowsGallery() {
  // The empty `onPress` is there to show a badge that can be pressed. One badge has an icon and no
  // label, another a label and no icon.
  return (
    <>
      <Switches />
      <Sections />
      <Specimens name="Tags, spinners">
        {(['default', 'primary', 'warning', 'success', 'error'] as const).map((type) => (
          <Badge key={type} type={type} label={type} icon="check" />
        ))}
        <Badge disabled label="disabled" />
        <Badge size="medium" type="error" icon="error" />
        <Badge type="primary" label="pressable" onPress={() => {}} />
        <Spinner />
        <Spinner size="large" />
      </Specimens>
    </>
  );
}
