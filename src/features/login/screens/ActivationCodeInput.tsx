import type { KeyboardEvent } from 'react';
import { Fragment, useId, useRef } from 'react';
import { focusSelected } from '@/components/inputs/focusSelected';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { ActivationSegments, TypedCode } from '@/features/auth/rules/activationCode';
import { eraseBefore, typeIntoSegment } from '@/features/auth/rules/activationCode';
import { useTranslate } from '@/translations/useTranslate';

interface ActivationCodeInputProps {
  value: ActivationSegments;
  onChange: (segments: ActivationSegments) => void;
  /** The Enter key. */
  onSubmit: () => void;
}

const useStyles = makeThemedStyles(({ colors, fontSize, sizing }, isMobile: boolean) => ({
  group: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], marginBlock: 'auto' },
  boxes: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: 8 },
  box: {
    minWidth: 0,
    border: `1px solid ${colors.input.border}`,
    borderRadius: sizing.borderRadius.sm,
    width: 76,
    height: isMobile ? 54 : 76,
    background: colors.input.background,
    color: colors.input.value,
    fontSize: fontSize.xl,
    fontVariantNumeric: 'tabular-nums',
    fontWeight: 600,
    textAlign: 'center',
    '&::placeholder': { color: colors.input.placeholder, fontWeight: 400, opacity: 0.6 },
    '&:focus': {
      outline: `1px solid ${colors.input.borderFocused}`,
      outlineOffset: 0,
      borderColor: colors.input.borderFocused,
      background: colors.input.backgroundFocused,
    },
  },
  filled: { borderColor: colors.selection.selectedBorder, background: colors.selection.selectedBackground },
}));

/** Three boxes of four digits. A code can be pasted into any of them, and one box leads on to the next. */
export function ActivationCodeInput({ value, onChange, onSubmit }: ActivationCodeInputProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const translate = useTranslate();
  const captionId = useId();
  const boxes = useRef<(HTMLInputElement | null)[]>([]);

  const take = ({ segments, focus }: TypedCode): void => {
    onChange(segments);
    boxes.current[focus]?.focus();
  };
  const onKeyDown = (event: KeyboardEvent, box: number): void => {
    if (event.key === 'Enter') onSubmit();
    const erased = event.key === 'Backspace' && eraseBefore(value, box);
    if (!erased) return;
    event.preventDefault();
    take(erased);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset doesn't lay its content out as a column
    <div role="group" aria-labelledby={captionId} className={styles.group}>
      <TranslatedText id={captionId} value="labels.auth.enterActivationCode" fontWeight={600} textAlign="center" />
      <div className={styles.boxes}>
        {value.map((segment, box) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a box is its place
          <Fragment key={box}>
            {box > 0 && <ThemedText accent="secondary">-</ThemedText>}
            <input
              ref={(element) => {
                boxes.current[box] = element;
              }}
              aria-label={`${box + 1} / ${value.length}`}
              className={cx(styles.box, segment !== '' && styles.filled)}
              value={segment}
              placeholder={translate('labels.auth.activationCodeSegmentPlaceholder')}
              inputMode="numeric"
              autoComplete="off"
              // biome-ignore lint/a11y/noAutofocus: typing the code is all there is to do here
              autoFocus={box === 0 && !isMobile}
              onChange={(event) => take(typeIntoSegment(value, box, event.target.value))}
              onKeyDown={(event) => onKeyDown(event, box)}
              onMouseDown={focusSelected}
              onFocus={(event) => event.target.select()}
              data-testid={`activation-code-${box}`}
            />
          </Fragment>
        ))}
      </div>
    </div>
  );
}
