/*
 * Draws six line pictures as React components, each a few paths inside `Art`. The default width
 * and height equal the view box, so one unit of a path is one pixel until a caller asks for
 * another size. `props` are spread after the defaults, which lets a caller replace the size, the
 * line width or even the view box.
 */
import type { ArtProps } from './Art';
import { Art } from './Art';

/** The pictures of those buttons of a bill that no icon font has. */

export const InvoiceFeatureIcon = (props: ArtProps) => (
  <Art viewBox="0 0 29 28" width={29} height={28} line={2} {...props}>
    <path d="M7 3.5h15v21l-2.5-2-2.5 2-2.5-2-2.5 2-2.5-2-2.5 2zM11 9h7M11 13h7M11 17h4" />
  </Art>
);

export const MealCourseOutIcon = (props: ArtProps) => (
  <Art viewBox="0 0 29 28" width={29} height={28} line={2} {...props}>
    <path d="M2.5 21.5h17M4.5 18a6.5 6.5 0 0 1 13 0zM11 11.5V9M21 10h6M24.5 7l3 3-3 3" />
  </Art>
);

export const EditTableIcon = (props: ArtProps) => (
  <Art viewBox="0 0 28 28" width={28} height={28} line={2} {...props}>
    <path d="M3 8.5h22M6 8.5v14M22 8.5v2M12.5 23l.8-3.8 8-8 3 3-8 8z" />
  </Art>
);

export const OpenCashDrawerIcon = (props: ArtProps) => (
  <Art viewBox="0 0 28 28" width={28} height={28} line={2} {...props}>
    <path d="M6 13.5v-9h16v9M10 8.5h8M3.5 13.5h21v9h-21zM11.5 18h5" />
  </Art>
);

export const InvoiceClientsIcon = (props: ArtProps) => (
  <Art viewBox="0 0 28 28" width={28} height={28} line={2} {...props}>
    <path d="M10.5 24h-6V4h14v6.5M8.5 9h6M8.5 13h3M14 24.5c0-3 2.2-4.7 5.2-4.7s5.3 1.7 5.3 4.7" />
    <circle cx="19.2" cy="15.3" r="2.4" />
  </Art>
);

/**
 * The star is filled, not stroked like the person beside it, so it needs a colour of its own: the
 * caller's `fill`, or the colour of the surrounding text when there is none.
 */
export const SuperUserIcon = (props: ArtProps) => (
  <Art viewBox="0 0 29 28" width={29} height={28} line={2} {...props}>
    <circle cx="11" cy="8.5" r="4" />
    <path d="M3.5 23.5c0-4.6 3-7.5 7.5-7.5 1 0 2 .2 2.8.5" />
    <path
      fill={props.fill ?? 'currentColor'}
      stroke="none"
      d="m21 12.5 1.9 3.9 4.3.6-3.1 3 .7 4.3-3.8-2-3.8 2 .7-4.3-3.1-3 4.3-.600z"
    />
  </Art>
);
