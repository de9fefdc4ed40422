import type { CSSProperties, ReactNode } from 'react';

/** A drawing takes the colour, and often the size, from whoever shows it. */
export interface ArtProps {
  fill?: string;
  width?: number | string;
  height?: number | string;
  opacity?: number;
  style?: CSSProperties;
}

interface Drawing extends ArtProps {
  viewBox: string;
  /** Draws lines of this width instead of filled shapes. */
  line?: number;
  children: ReactNode;
}

export function Art({ viewBox, line, fill = 'currentColor', children, ...size }: Drawing) {
  const lines = {
    fill: 'none',
    stroke: fill,
    strokeWidth: line,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
  } as const;
  return (
    <svg aria-hidden="true" viewBox={viewBox} {...(line ? lines : { fill })} {...size}>
      {children}
    </svg>
  );
}
