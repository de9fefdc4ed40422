/*
 * Shows `Button` in each of its types and states, then in its sizes, and last with icons, capitals
 * and a label that is too long. The handlers do nothing.
 */
import { Specimens } from '../gallery/Specimens';
import { Button } from './Button';

/**
 * `as const` keeps the literal names, without which they would be plain strings and no valid
 * `type`. A type that is added to `ButtonType` shows up here only once it is listed.
 */
const TYPES = ['primary', 'secondary', 'success', 'errorPrimary', 'errorSecondary', 'text'] as const;
const press = () => {};
/**
 * Passed with `translateLabel={false}`, as it is text and not a key. It shows how a label is cut
 * to one line.
 */
const LONG = 'A label much longer than any phone is wide, as some translations are in practice';

/**
 * The second button of each row carries `data-pressed` from the start, so the pressed colours can
 * be seen at rest, next to the other states. The row of sizes names each size, as the default
 * would change with the device.
 */
export default function ButtonGallery() {
  return (
    <>
      {TYPES.map((type) => (
        <Specimens key={type} name={`${type}: resting, pressed, disabled, busy`}>
          <Button type={type} label="labels.button.save" onPress={press} />
          <Button type={type} label="labels.button.save" onPress={press} data-pressed="" />
          <Button type={type} label="labels.button.save" onPress={press} disabled />
          <Button type={type} label="labels.button.save" onPress={press} loading />
        </Specimens>
      ))}
      <Specimens name="Small, medium, large">
        {(['small', 'medium', 'large'] as const).map((size) => (
          <Button key={size} size={size} label="labels.button.next" rightIcon="chevron-right" onPress={press} />
        ))}
      </Specimens>
      <Specimens name="Icons, capitals, a long label">
        <Button type="secondary" label="labels.button.back" leftIcon="chevron-left" onPress={press} />
        <Button type="errorSecondary" label="labels.button.delete" leftIcon="delete-outline" onPress={press} />
        <Button label="labels.button.apply" uppercase onPress={press} />
        <Button translateLabel={false} label={LONG} leftIcon="check" onPress={press} />
      </Specimens>
    </>
  );
}
