/*
 * Draws a shift report from data its callers have already prepared: labelled figures at the top,
 * boxes with large values next to them, and a striped list of rows underneath. It loads nothing
 * and turns no amounts into text; only the labels are translated here. The tuple for a figure and
 * the time formatter are exported as well, so that the views which fill the layout build their
 * lists in one shape and show missing times alike.
 */
import dayjs from 'dayjs';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_TIME_FORMAT } from '@/core/constants/formats';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { FigureLine } from '../FigureLine';

/**
 * Null, undefined and an empty string all give '-', so a shift that hasn't been closed still fills
 * its line.
 */
export const timeOrDash = (time: string | null | undefined): string =>
  time ? dayjs(time).format(DATE_TIME_FORMAT) : '-';

/**
 * The label doubles as the React key, so it must not occur twice within one list of figures or
 * boxes.
 */
export type Figure = [label: PlainTranslationKey, value: string | number];

/**
 * The two directions are opposites: on mobile the head stacks and its boxes sit side by side,
 * elsewhere the boxes form a column beside the figures. The minimum width of 0 lets boxes shrink
 * to share a narrow screen.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  report: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[50], padding: sizing.spacing[50] },
  head: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: sizing.spacing[50] },
  lines: { flex: 1 },
  boxes: { display: 'flex', flexDirection: isMobile ? 'row' : 'column', gap: sizing.spacing[30] },
  box: {
    flex: 1,
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    minWidth: isMobile ? 0 : 200,
    padding: sizing.spacing[40],
    background: colors.backgroundColors.body,
  },
  row: { display: 'flex', gap: sizing.spacing[30], padding: `${sizing.spacing[20]}px ${sizing.spacing[30]}px` },
  shaded: { borderRadius: sizing.borderRadius.sm, background: colors.backgroundColors.body },
  name: { flex: 1, minWidth: 0 },
  amount: { minWidth: 100 },
}));

export interface ReportRow {
  /**
   * Must be unique among the rows of one report.
   */
  key: string;
  name: string;
  /**
   * Leaving it out drops the cell from the row; an empty string keeps the cell, and with it the
   * column's width.
   */
  amount?: string;
  sum: string;
}

interface ReportLayoutProps {
  figures: readonly Figure[];
  boxes: readonly Figure[];
  rows: readonly ReportRow[];
}

/** What a shift came to, and below it where that came from. */
export function ReportLayout({ figures, boxes, rows }: ReportLayoutProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  // A box label loses a colon at its end, as in 'Total: ' to 'Total', because its value stands
  // below it. Without rows the message appears while figures and boxes stay. Shading goes by
  // position, so rows 0, 2 and 4 are shaded.
  return (
    <div className={styles.report}>
      <div className={styles.head}>
        <div className={styles.lines}>
          {figures.map(([label, value]) => (
            <FigureLine key={label} label={translate(label)} value={value} />
          ))}
        </div>
        <div className={styles.boxes}>
          {boxes.map(([label, value]) => (
            <div key={label} className={styles.box}>
              <ThemedText size="sm" accent="secondary">
                {translate(label).trim().replace(/:$/, '')}
              </ThemedText>
              <ThemedText size="2xl" fontWeight={700}>
                {value}
              </ThemedText>
            </div>
          ))}
        </div>
      </div>
      {!rows.length && <TranslatedText value="labels.shifts.shiftReport.noSaleRows" size="xl" accent="error" />}
      <div>
        {rows.map(({ key, name, amount, sum }, index) => (
          <div key={key} className={cx(styles.row, index % 2 === 0 && styles.shaded)}>
            <ThemedText style={styles.name}>{name}</ThemedText>
            {amount !== undefined && (
              <ThemedText accent="secondary" textAlign="right" style={styles.amount}>
                {amount}
              </ThemedText>
            )}
            <ThemedText fontWeight={600} textAlign="right" style={styles.amount}>
              {sum}
            </ThemedText>
          </div>
        ))}
      </div>
    </div>
  );
}
