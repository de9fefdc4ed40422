import { fontFamilies } from '@/components/theme/fonts';
import type { MoneyLook } from './denominations';

interface MoneyPictureProps {
  look: MoneyLook;
  value: string;
  height: number;
}

const text = {
  fill: '#fff',
  fontFamily: fontFamilies.title,
  fontWeight: 700,
  textAnchor: 'middle',
  dominantBaseline: 'central',
} as const;

function Note({ look, value, height }: MoneyPictureProps) {
  return (
    <svg aria-hidden="true" viewBox="0 0 136 70" height={height}>
      <rect width="136" height="70" rx="7" fill={look.color} />
      <rect x="5" y="5" width="126" height="60" rx="4" fill="none" stroke="#fff" strokeOpacity="0.4" />
      <circle cx="68" cy="35" r="24" fill="#000" fillOpacity="0.12" />
      <path d="M14 54c9-12 17-12 26 0M96 16c9 12 17 12 26 0" fill="none" stroke="#fff" strokeOpacity="0.4" />
      <text {...text} x="68" y="36" fontSize="28">
        {value}
      </text>
    </svg>
  );
}

function Coin({ look, value, height }: MoneyPictureProps) {
  const rim = look.kind === 'coin' ? look.rim : undefined;
  return (
    <svg aria-hidden="true" viewBox="0 0 70 70" height={height}>
      <circle cx="35" cy="35" r="33" fill={rim ?? look.color} />
      <circle cx="35" cy="35" r="25" fill={look.color} />
      <circle cx="35" cy="35" r="25" fill="#000" fillOpacity="0.28" />
      <text {...text} x="35" y="36" fontSize={value.length > 2 ? 19 : 28}>
        {value}
      </text>
    </svg>
  );
}

/** A note or a coin, plain enough to be told from the others at a glance. */
export const MoneyPicture = (props: MoneyPictureProps) =>
  props.look.kind === 'note' ? <Note {...props} /> : <Coin {...props} />;
