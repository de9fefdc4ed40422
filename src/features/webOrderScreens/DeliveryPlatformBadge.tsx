/*
 * Draws a small badge for the platform an order came through: its colour and short text come from
 * the platform's logo entry, and two platforms get a drawn mark as well. A dot for the connection
 * and an error icon can sit on its corners. The visible text is an abbreviation, so the badge is
 * announced as an image with the platform's translated name.
 */
import { LoadingScreenLogo } from '@/components/art/logos';
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useSelector } from '@/core/store/hooks';
import { getPlatformLabel, OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { useTranslate } from '@/translations/useTranslate';
import { getPlatformLogo } from './rules/platformLogo';
import { selectIsPlatformOnline } from './selectors';

interface BadgeProps {
  platform: number;
  /**
   * Without it no dot is drawn; with it the dot is grey, or green-lit by the success colour while
   * the platform is online.
   */
  showOnlineStatus?: boolean;
  /** Something about the order is amiss. */
  error?: boolean;
  /**
   * Added to the visible text and to the spoken label alike; on a white badge only the spoken
   * label carries it.
   */
  extraText?: string;
  style?: string;
}

/**
 * The platform's colour is an argument of the styles. A white badge gets a light border to stand
 * out from its surroundings, and a platform without a colour gets the dark primary one for both
 * border and background.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, color: string | undefined) => {
  const size = sizing.iconSize.xl;
  // Size of the corner marks, from which their overhang is derived: for a value of 15 the dot is
  // 10.5 wide and hangs 5 over the corner, while the error icon hangs 7.5 over the opposite one.
  const mark = sizing.iconSize.xs;
  return {
    badge: {
      position: 'relative',
      display: 'inline-flex',
      flexShrink: 0,
      alignItems: 'center',
      justifyContent: 'center',
      border: `1px solid ${color === '#FFFFFF' ? colors.border.light : (color ?? colors.backgroundColors.primaryDark)}`,
      borderRadius: sizing.borderRadius.sm,
      minWidth: size,
      minHeight: size,
      paddingInline: sizing.spacing[10],
      background: color ?? colors.backgroundColors.primaryDark,
    },
    online: {
      position: 'absolute',
      right: -mark / 3,
      bottom: -mark / 3,
      border: `2px solid ${colors.backgroundColors.body}`,
      borderRadius: '50%',
      width: mark * 0.7,
      height: mark * 0.7,
      background: colors.backgroundColors.grayMedium,
    },
    isOnline: { background: colors.backgroundColors.success },
    error: { position: 'absolute', top: -mark / 2, right: -mark / 2, display: 'flex' },
  };
});

/** The coloured square by which staff tell the platforms apart. */
export function DeliveryPlatformBadge({ platform, showOnlineStatus, error, extraText = '', style }: BadgeProps) {
  const { text, color } = getPlatformLogo(platform);
  const styles = useStyles(color);
  const translate = useTranslate();
  const { colors, sizing } = useAppTheme();
  const isOnline = useSelector((state) => selectIsPlatformOnline(state, platform));
  // The length decides the font size: "A" alone is drawn large, "A" with the extra text "12" makes
  // three characters and is drawn in the smallest size to fit.
  const label = `${text}${extraText}`;
  return (
    <span className={cx(styles.badge, style)} role="img" aria-label={translate(getPlatformLabel(platform)) + extraText}>
      {platform === OrderDeliveryPlatform.QR_TABLE && <Icon name="qr-code-2" color="#292937" />}
      {platform === OrderDeliveryPlatform.ZORVI_LAMU && (
        <LoadingScreenLogo
          width={sizing.iconSize.sm}
          height={sizing.iconSize.sm}
          fill={colors.backgroundColors.primary}
        />
      )}
      {color !== '#FFFFFF' && (
        <ThemedText size={label.length > 1 ? '2xs' : 'lg'} fontWeight={600} accent="white">
          {label}
        </ThemedText>
      )}
      {showOnlineStatus && <span className={cx(styles.online, isOnline && styles.isOnline)} />}
      {error && (
        <span className={styles.error}>
          <Icon name="error" size={sizing.iconSize.xs} color={colors.font.error} />
        </span>
      )}
    </span>
  );
}
