import { Fragment } from 'react';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import type { DeviceOverview } from '../rules/overview';

interface DeviceOverviewLineProps {
  overview: DeviceOverview;
  queueCount: number;
  queueRetrying: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  tag: {
    borderRadius: sizing.borderRadius.sm / 2,
    paddingBlock: 1,
    background: colors.backgroundColors.gray,
    fontWeight: 600,
    whiteSpace: 'pre',
  },
  queued: { background: colors.badge.background, color: colors.badge.text },
  failing: { background: colors.backgroundColors.errorLight, color: colors.font.error },
  value: { fontWeight: 600 },
}));

const SEPARATOR = '\u00A0\u00A0|\u00A0\u00A0 ';

/** How the device is connected, and what waits for it. */
export function DeviceOverviewLine({ overview, queueCount, queueRetrying }: DeviceOverviewLineProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { connectionLabelKey, details } = overview;
  const tag = (text: string, look?: string) => <span className={cx(styles.tag, look)}>{`\u00A0${text}\u00A0`}</span>;
  const waiting = queueRetrying ? 'labels.hardware.overview.queueRetrying' : 'labels.hardware.overview.queued';
  const parts = [
    ...(connectionLabelKey ? [{ key: 'connection', content: tag(translate(connectionLabelKey)) }] : []),
    ...details.map(({ labelKey, value }) => ({
      key: labelKey,
      content: (
        <span>
          {`${translate(labelKey)}\u00A0`}
          <span className={styles.value}>{value}</span>
        </span>
      ),
    })),
    ...(queueCount > 0
      ? [
          {
            key: 'queue',
            content: tag(translate(waiting, { count: queueCount }), queueRetrying ? styles.failing : styles.queued),
          },
        ]
      : []),
  ];
  if (parts.length === 0) return null;
  return (
    <ThemedText size="sm" accent="secondary">
      {parts.map(({ key, content }, index) => (
        <Fragment key={key}>
          {index > 0 && SEPARATOR}
          {content}
        </Fragment>
      ))}
    </ThemedText>
  );
}
