/*
 * Draws the line pictures for orders, web orders and the kitchen, with `props` spread last so that
 * a caller can replace any default.
 */
import type { ArtProps } from './Art';
import { Art } from './Art';
import { COOK } from './cook';

/**
 * It has a default size of 24, while the two below set none and leave it to the caller or to
 * `Art`.
 */
export const OrdersIcon = (props: ArtProps) => (
  <Art viewBox="0 0 24 24" width={24} height={24} line={2} {...props}>
    <path d="M8 4.500H5v16h14v-16h-3M9 3h6v3.500H9zM8.5 11.500h7M8.5 15.500h4" />
  </Art>
);

/** A phone that an order comes out of. */
export const WebOrdersTabIcon = (props: ArtProps) => (
  <Art viewBox="0 0 28 28" line={2} {...props}>
    <path d="M17 7V3.500H6v21h11V21M10.5 21h2M12 14h12M20.5 10.5 24 14l-3.5 3.5" />
  </Art>
);

export const KdsNavIcon = (props: ArtProps) => (
  <Art viewBox="0 0 28 28" line={1.6} {...props}>
    <path d={COOK} />
  </Art>
);
