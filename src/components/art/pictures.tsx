/*
 * Holds larger or filled pictures, drawn through `Art` like the small icons. The idle kitchen
 * reuses the `COOK` path, enlarged 8.2 times, so a change to that path shows here too. Most of
 * these take `ArtProps` and let them override the defaults, but `ForusAppIcon` takes only a height
 * and works out its width from the view box: a `size` of 40 gives a width of about 65.9.
 */
import type { ArtProps } from './Art';
import { Art } from './Art';
import { COOK } from './cook';

/** The kitchen has nothing to do. */
export const NoKdsOrdersIllustration = (props: ArtProps) => (
  <Art viewBox="0 0 230 231" width={230} height={231} line={1.1} fill="#E6E6E7" {...props}>
    <path transform="translate(0 1) scale(8.2)" d={COOK} />
  </Art>
);

/**
 * Under the even-odd rule the small rectangle inside the drawer counts as a hole, so the handle
 * shows whatever lies behind the picture.
 */
export const CashDrawerIcon = (props: ArtProps) => (
  <Art viewBox="0 0 32 32" fill="white" {...props}>
    <path
      fillRule="evenodd"
      d="M8 6h16a1 1 0 0 1 1 1v7H7V7a1 1 0 0 1 1-1zM4 16h24v9a1 1 0 0 1-1 1H5a1 1 0 0 1-1-1zM12 20h8v2h-8z"
    />
  </Art>
);

/** A document in front of another page. */
export const InvoiceActionIcon = (props: ArtProps) => (
  <Art viewBox="0 0 16 16" line={1.3} {...props}>
    <path d="M5.5 4.500h5l3 3v7h-8zM10.5 4.500v3h3M7.8 10h3.400M7.8 12.200h3.400M2.5 11.500v-10h6" />
  </Art>
);

/** The torn edge of a ticket. */
export const WalletPassGraphic = (props: ArtProps) => (
  <Art viewBox="0 0 35 79" width={35} height={79} {...props}>
    <path d="M35 0v79H8v-7a5 5 0 0 0 0-10v-5a5 5 0 0 0 0-10v-5a5 5 0 0 0 0-10v-5a5 5 0 0 0 0-10v-5a5 5 0 0 0 0-10V0z" />
  </Art>
);

/** The partner's service by its name, in its own two colours. */
export const ForusAppIcon = ({ size }: { size: number }) => (
  <Art viewBox="0 0 340 206.34" width={(size * 340) / 206.34} height={size}>
    <rect width="340" height="206.34" rx="40" fill="#1F3A5F" />
    <path
      fill="none"
      stroke="#F2B544"
      strokeWidth="22"
      strokeLinecap="round"
      strokeLinejoin="round"
      d="M64 156V52h54M64 104h44M200 156l38-104 38 104M214 122h48"
    />
  </Art>
);
