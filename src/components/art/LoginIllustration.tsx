import type { ArtProps } from './Art';
import { Art } from './Art';

/** Each plate of the laid table: where its middle is, and how wide it is. */
const PLATES = [
  [150, 180, 230],
  [560, 620, 420],
  [960, 150, 260],
  [1290, 560, 330],
  [1690, 260, 300],
] as const;

const KNIFE = 'M0-50c14 6 16 40 12 62H5v38a5 5 0 0 1-10 0V-45c0-4 2-6 5-5z';
const FORK = 'M-14-50v28c0 9 5 14 10 15v57a4 4 0 0 0 8 0V-7c5-1 10-6 10-15v-28h-5v24h-5v-24h-5v24h-5v-24z';

/** A laid table from above, to be drawn very faintly behind a form. */
export const LoginIllustration = (props: ArtProps) => (
  <Art viewBox="0 0 1818 909" width={1818} height={909} {...props}>
    {PLATES.map(([x, y, width]) => (
      <g key={x} transform={`translate(${x} ${y}) scale(${width / 200})`}>
        <path
          fillRule="evenodd"
          d="M-70 0a70 70 0 1 0 140 0 70 70 0 1 0-140 0zm6 0a64 64 0 1 1 128 0 64 64 0 1 1-128 0zm18 0a46 46 0 1 0 92 0 46 46 0 1 0-92 0z"
        />
        <path transform="translate(-96)" d={FORK} />
        <path transform="translate(92)" d={KNIFE} />
      </g>
    ))}
  </Art>
);
