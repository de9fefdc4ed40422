/*
 * Draws a bordered checkbox row that can unfold further content beneath it while it is on. It
 * keeps no state: a press reports the opposite value through onChange, and the mark, border and
 * content follow once the parent passes the new `checked` back.
 */
import type { ReactNode } from 'react';
import { CheckMark } from '@/components/controls/CheckMark';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { isSecondHalf } from '@/components/press/doublePress';
import { Pressable } from '@/components/press/Pressable';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  option: {
    border: `1px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.lg,
    padding: `0 ${sizing.spacing[40]}px`,
  },
  checked: { borderColor: colors.general.active },
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    width: '100%',
    minHeight: 56,
    color: colors.font.primaryMuted,
  },
  label: { flex: 1 },
  more: { paddingBottom: sizing.spacing[40] },
}));

interface OptionRowProps {
  icon: IconName;
  label: PlainTranslationKey;
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** What there is to say to it once it is on. */
  children?: ReactNode;
}

/**
 * The children stand outside the Pressable, so a tap on a field among them doesn't switch the
 * option off. They are mounted only while it is checked: whatever state they hold themselves is
 * gone after unticking, so anything to be kept belongs with the parent.
 */
export function OptionRow({ icon, label, checked, onChange, children }: OptionRowProps) {
  const styles = useStyles();
  return (
    <div className={cx(styles.option, checked && styles.checked)}>
      <Pressable
        role="checkbox"
        aria-checked={checked}
        style={styles.row}
        // The second half of a double press may have been meant for what was here before.
        onPress={(event) => !isSecondHalf(event) && onChange(!checked)}
      >
        <Icon name={icon} />
        <TranslatedText value={label} fontWeight={600} style={styles.label} />
        <CheckMark checked={checked} />
      </Pressable>
      {checked && children && <div className={styles.more}>{children}</div>}
    </div>
  );
}
