/*
 * Draws the function buttons of the shop, or nothing when there are none. `usePanelButtons`
 * supplies the list and the device type picks the shape: a strip that folds open on a phone, a
 * narrow column elsewhere. Both shapes hand each button to `PanelButton`, and no press on a
 * function is handled here. Only the strip has state of its own, which is whether it is open.
 */
import { useState } from 'react';
import { Icon } from '@/components/icons/Icon';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { touchTarget } from '@/components/press/touchTarget';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { FunctionPanelButton } from '@/features/catalog/keyboards/types';
import { PanelButton } from './PanelButton';
import { usePanelButtons } from './usePanelButtons';

/**
 * `flexShrink: 0` keeps the column and the strip from being squeezed by what stands next to them.
 * In `handle`, `touchTarget` is spread first so that the keys after it win where both set the same
 * one.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  column: { flexShrink: 0, width: 108, padding: sizing.spacing[20] },
  buttons: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  strip: { flexShrink: 0, borderTop: `1px solid ${colors.border.light}`, background: colors.backgroundColors.body },
  handle: {
    ...touchTarget,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[20],
    width: '100%',
    height: 32,
    color: colors.font.secondary,
    [PRESSED]: { opacity: 0.6 },
  },
  row: { display: 'flex', gap: sizing.spacing[20], padding: `0 ${sizing.spacing[30]}px ${sizing.spacing[30]}px` },
}));

interface PanelProps {
  buttons: readonly FunctionPanelButton[];
}

/** A phone keeps its functions out of the way until they are wanted. */
function FunctionStrip({ buttons }: PanelProps) {
  const styles = useStyles();
  // Starts folded, and is forgotten when the strip goes away, such as when the list becomes empty.
  // The handle's test id names what a press will do, so a folded strip has the one that begins
  // with `open`.
  const [isOpen, setOpen] = useState(false);
  return (
    <div className={styles.strip}>
      <Pressable
        style={styles.handle}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        testID={`${isOpen ? 'close' : 'open'}-function-panel-accordion`}
      >
        <TranslatedText value="labels.invoice.invoiceActions" size="sm" fontWeight={600} accent="inherit" />
        <Icon name={isOpen ? 'expand-more' : 'expand-less'} />
      </Pressable>
      {isOpen && (
        <FadedScroll horizontal fadeSize={15}>
          <div className={styles.row}>
            {buttons.map((button) => (
              <PanelButton key={button.buttonId} button={button} />
            ))}
          </div>
        </FadedScroll>
      )}
    </div>
  );
}

/**
 * Has no folding, so its buttons are mounted for as long as the column is, while the strip mounts
 * them only when open.
 */
function FunctionColumn({ buttons }: PanelProps) {
  const styles = useStyles();
  return (
    <FadedScroll containerStyle={styles.column}>
      <div className={styles.buttons} data-testid="function-panel-scroll-view">
        {buttons.map((button) => (
          <PanelButton key={button.buttonId} button={button} />
        ))}
      </div>
    </FadedScroll>
  );
}

/** The functions that the shop wants beside the products. */
export function FunctionPanelView() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Has to stay above the early return, since React needs the same hooks in the same order on each
  // render.
  const buttons = usePanelButtons();
  // Leaves out the container too, so an empty list takes up neither the 108 pixels of the column
  // nor a handle with nothing behind it.
  if (buttons.length === 0) return null;
  return isMobile ? <FunctionStrip buttons={buttons} /> : <FunctionColumn buttons={buttons} />;
}
