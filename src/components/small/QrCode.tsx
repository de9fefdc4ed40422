import { create } from 'qrcode';
import { useMemo } from 'react';

interface QrCodeProps {
  value: string;
  /** Of its side, in pixels. */
  size: number;
  /** What it is for, read out in place of the picture. */
  label: string;
}

/** Scanners want a border as wide as four squares. */
const BORDER = 4;

function pathOf(value: string): { path: string; width: number } {
  const { size, data } = create(value, { errorCorrectionLevel: 'M' }).modules;
  const squares = Array.from(data, (isDark, at) => {
    return isDark ? `M${BORDER + (at % size)} ${BORDER + Math.floor(at / size)}h1v1h-1z` : '';
  });
  return { path: squares.join(''), width: size + 2 * BORDER };
}

/** Black on white in every theme: not all scanners read it the other way round. */
export function QrCode({ value, size, label }: QrCodeProps) {
  const { path, width } = useMemo(() => pathOf(value), [value]);
  return (
    <svg
      role="img"
      aria-label={label}
      width={size}
      height={size}
      viewBox={`0 0 ${width} ${width}`}
      shapeRendering="crispEdges"
    >
      <rect width={width} height={width} fill="#fff" />
      <path d={path} fill="#000" />
    </svg>
  );
}
