/*
 * Draws the shared name and mark in the colour its caller gives.
 */
import { Art } from '@/components/art/Art';
import { NameAndMark } from '@/components/art/logos';

export const PoweredByLogo = ({ color }: { color: string }) => (
  <Art viewBox="0 0 156 27" width={154} fill={color}>
    <NameAndMark x={20} size={27} />
  </Art>
);
