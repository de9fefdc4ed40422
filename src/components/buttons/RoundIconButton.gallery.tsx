/*
 * Shows `RoundIconButton` in its types, states and sizes, with the header type apart on a bar of
 * its own. The handlers do nothing.
 */
import { Specimens } from '../gallery/Specimens';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { RoundIconButton } from './RoundIconButton';

/**
 * Leaves out `header`, whose white icon is meant for a dark bar and is shown on one further down.
 */
const TYPES = ['primary', 'secondary', 'success', 'errorFlat', 'flat'] as const;
const press = () => {};
/**
 * Shared by all the specimens and spread first, so that each adds only what it is there to show.
 * It sets no `type`, so the row of sizes appears in the default, `secondary`.
 */
const close = { icon: 'close', label: 'labels.button.close', onPress: press } as const;

/**
 * Takes the background from the theme's top bar, so the half-transparent colours of the header
 * type are mixed with the colour they are made for.
 */
const useStyles = makeThemedStyles(({ colors }) => ({
  header: { display: 'flex', gap: 12, padding: 12, background: colors.topbar.background },
}));

export default function RoundIconButtonGallery() {
  const styles = useStyles();
  return (
    <>
      {TYPES.map((type) => (
        <Specimens key={type} name={`${type}: resting, pressed, disabled`}>
          <RoundIconButton {...close} type={type} />
          <RoundIconButton {...close} type={type} data-pressed="" />
          <RoundIconButton {...close} type={type} disabled />
        </Specimens>
      ))}
      <Specimens name="Small, medium, large">
        <RoundIconButton {...close} size="small" />
        <RoundIconButton {...close} size="medium" />
        <RoundIconButton {...close} size="large" />
      </Specimens>
      <Specimens name="On a phone's dark header: resting, pressed, disabled">
        <div className={styles.header}>
          <RoundIconButton {...close} type="header" />
          <RoundIconButton {...close} type="header" data-pressed="" />
          <RoundIconButton {...close} type="header" disabled />
        </div>
      </Specimens>
    </>
  );
}
