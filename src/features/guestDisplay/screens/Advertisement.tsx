/*
 * Fills its parent with one picture or film: the company's own from the config if it can be shown,
 * else the built-in one. The choice of file decides the address, the element and whether a badge
 * is laid over it. Nothing is fetched here; the address points at a file in the asset folder.
 */
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { AdType } from '@/core/constants/enums';
import { playableAddress } from '@/core/platform/files';
import { useSelector } from '@/core/store/hooks';
import { addAlphaToColor } from '@/core/utils/colors';
import type { AdData } from '@/features/config/types';
import { useSetting } from '@/features/config/useSetting';
import { getAssetFile } from '../assetFiles';
import { PoweredByLogo } from './PoweredByLogo';
import { usePrinted } from './usePrinted';

/** Found by the build, and by tools that know no films. */
const DEFAULT_FILM = new URL('./defaultFilm.webm', import.meta.url).href;

/**
 * The component returns a fragment without a box of its own, so the badge is placed against the
 * nearest positioned ancestor, and the media take their height from the parent.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  media: { display: 'block', width: '100%', height: '100%' },
  badge: {
    position: 'absolute',
    right: 10,
    bottom: 10,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    padding: sizing.spacing[30],
    borderRadius: 8,
    background: addAlphaToColor(colors.backgroundColors.lighter, 0.85),
  },
}));

/** A new file under the old name has another address, or the display would go on with the old picture. */
const addressOf = ({ fileName, fetchedAt = 0 }: AdData): string => `${getAssetFile(fileName)}?${fetchedAt}`;

function PoweredByBadge() {
  const styles = useStyles();
  const { colors } = useAppTheme();
  const printed = usePrinted();
  return (
    <div className={styles.badge}>
      <ThemedText accent="link" size={14}>
        {printed('labels.poweredBy')}
      </ThemedText>
      <PoweredByLogo color={colors.button.primary.background} />
    </div>
  );
}

/** The company's own picture or film, else a quiet one of the till's. It fills the display when it has it to itself. */
export function Advertisement({ isWhole }: { isWhole: boolean }) {
  const styles = useStyles();
  const ad = useSelector((state) => state.config.adData);
  const isUnmarked = useSetting('hideSecMonWatermark');
  // An empty file name or a type other than image and video counts as no advertisement, and the
  // built-in film plays.
  const own = ad?.fileName && (ad.fileType === AdType.image || ad.fileType === AdType.video) ? ad : null;
  const address = own ? addressOf(own) : DEFAULT_FILM;
  // A file that fails is only logged; no other takes its place.
  const tellFailure = () => console.error(`[SecondaryDisplay] ${own?.fileName ?? 'The built-in film'} can't be shown`);
  // The address is also the key, so a new one gives a fresh element instead of a changed source on
  // a playing film. Films are muted because browsers tend to refuse autoplay with sound. Only a
  // film that has the whole display may be cropped by cover; pictures keep to contain, so their
  // edges stay in sight.
  return (
    <>
      {own?.fileType === AdType.image ? (
        <img
          key={address}
          className={styles.media}
          style={{ objectFit: 'contain' }}
          src={address}
          alt=""
          onError={tellFailure}
        />
      ) : (
        <video
          key={address}
          className={styles.media}
          style={{ objectFit: isWhole ? 'cover' : 'contain' }}
          src={playableAddress(address)}
          muted
          loop
          autoPlay
          playsInline
          disableRemotePlayback
          tabIndex={-1}
          onError={tellFailure}
        />
      )}
      {own && !isUnmarked && <PoweredByBadge />}
    </>
  );
}
