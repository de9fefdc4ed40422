import { Specimens } from '../gallery/Specimens';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { RoundIconButton } from './RoundIconButton';

const TYPES = ['primary', 'secondary', 'success', 'errorFlat', 'flat'] as const;
const press = () => {};
const close = { icon: 'close', label: 'labels.button.close', onPress: press } as const;

const useStyles = makeThemedStyles(({ palette }) => ({ onHeader: { background: palette.vornBlue950 } }));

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
      <Specimens name="Small, medium, large; on a dark header, resting and pressed">
        <RoundIconButton {...close} size="small" />
        <RoundIconButton {...close} size="medium" />
        <RoundIconButton {...close} size="large" />
        <RoundIconButton {...close} style={styles.onHeader} iconColor="#fff" />
        <RoundIconButton {...close} style={styles.onHeader} iconColor="#fff" data-pressed="" />
      </Specimens>
    </>
  );
}
