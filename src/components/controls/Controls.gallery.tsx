/*
 * Shows the controls of this folder in their various states, for looking at and trying out. Each
 * group keeps its own `useState`, so a press in one leaves the others as they are. Specimens with
 * a fixed `value` or `checked` stay as they are drawn, whatever the state of their group becomes.
 */
import { useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { Checkbox } from './Checkbox';
import { CheckRow } from './CheckRow';
import { PinPad } from './PinPad';
import { SegmentButtons } from './SegmentButtons';
import { SegmentedSwitch } from './SegmentedSwitch';
import { ThemedSwitch } from './ThemedSwitch';

/**
 * For labels that are finished texts and not translation keys. `as const` keeps the type at
 * `false`, where a plain object would widen it to `boolean`.
 */
const ready = { translateLabel: false } as const;
/**
 * Words of different lengths and scripts, one of them written from right to left. Each serves as
 * value and as label, so no word may appear twice.
 */
const LANGUAGES = ['Eesti', 'English', 'Русский', 'Suomi', 'Latviešu', 'العربية'];
/**
 * `as const` keeps the values as 'a', 'b' and 'c' in the types, and the state in `Segments` takes
 * its type from them.
 */
const SEGMENTS = [
  { value: 'a', label: 'labels.button.show' },
  { value: 'b', label: 'labels.button.hide' },
  { value: 'c', label: 'labels.button.clearAll' },
] as const;

const useStyles = makeThemedStyles({ pinPad: { width: 320 }, row: { width: 420, maxWidth: '100%' } });

/**
 * The first two boxes mirror one state. While `checked` is true the second is off; a press on it
 * reports true, which is turned round to false, so the first goes off and the second on. The box
 * with the error stays off, though a press on it still sets the shared state to true.
 */
function Checkboxes() {
  const [checked, setChecked] = useState(true);
  return (
    <Specimens name="Check boxes: on, off, disabled, with an error, without a label">
      <Checkbox {...ready} label="Send a receipt" checked={checked} onChange={setChecked} />
      <Checkbox {...ready} label="Send a receipt" checked={!checked} onChange={(off) => setChecked(!off)} />
      <Checkbox {...ready} label="On" checked disabled onChange={setChecked} />
      <Checkbox {...ready} label="Off" checked={false} disabled onChange={setChecked} />
      <Checkbox {...ready} label="I agree" checked={false} error onChange={setChecked} />
      <Checkbox aria-label="Choose" checked={checked} onChange={setChecked} />
    </Specimens>
  );
}

/**
 * Courses 1 to 3 compare their number with the same state, so one of them at a time is chosen.
 * Course 4 is fixed as checked and takes no part in that.
 */
function Choices() {
  const [chosen, setChosen] = useState(1);
  return (
    <Specimens name="One out of several, disabled">
      {[1, 2, 3].map((course) => (
        <CheckRow
          key={course}
          {...ready}
          label={`Course ${course}`}
          value={course}
          checked={course === chosen}
          onChange={setChosen}
        />
      ))}
      <CheckRow {...ready} label="Course 4" value={4} checked disabled onChange={setChosen} />
    </Specimens>
  );
}

/**
 * The second switch shows the opposite of the state and turns its report round again, so the first
 * two move together.
 */
function Switches() {
  const [on, setOn] = useState(true);
  return (
    <Specimens name="Switches: on, off, disabled, busy">
      <ThemedSwitch aria-label="On" value={on} onValueChange={setOn} />
      <ThemedSwitch aria-label="Off" value={!on} onValueChange={(off) => setOn(!off)} />
      <ThemedSwitch aria-label="On" value disabled onValueChange={setOn} />
      <ThemedSwitch aria-label="Off" value={false} disabled onValueChange={setOn} />
      <ThemedSwitch aria-label="Busy" value loading onValueChange={setOn} />
    </Specimens>
  );
}

function Segments() {
  const styles = useStyles();
  const [language, setLanguage] = useState('English');
  const [segment, setSegment] = useState<(typeof SEGMENTS)[number]['value']>('a');
  return (
    <Specimens name="Between a few words">
      <SegmentedSwitch
        options={LANGUAGES.map((name) => ({ value: name, label: name }))}
        value={language}
        handleChange={setLanguage}
      />
      <SegmentButtons
        buttons={SEGMENTS}
        selectedButtonValue={segment}
        onSelectButton={setSegment}
        rootStyle={styles.row}
      />
    </Specimens>
  );
}

export default function ControlsGallery() {
  const styles = useStyles();
  return (
    <>
      <Checkboxes />
      <Choices />
      <Switches />
      <Segments />
      <Specimens name="PIN pad">
        <PinPad onButtonPress={() => {}} containerStyle={styles.pinPad} />
      </Specimens>
    </>
  );
}
