interface Place {
  left: number;
  width: number;
}

/**
 * The way of a highlight from one option to another, as seen from where it ends: it stretches towards the next option,
 * draws its tail after it, and passes every option in between in the same manner.
 */
export function slideKeyframes(places: readonly Place[], from: number, to: number): Keyframe[] {
  const end = places[to];
  const step = from < to ? 1 : -1;
  const frames: Keyframe[] = [];
  for (let index = from; index !== to + step; index += step) {
    const here = places[index];
    const next = places[index + step];
    if (!here || !end) continue;
    frames.push({ left: `${here.left - end.left}px`, width: `${here.width}px` });
    if (index === to || !next) continue;
    const left = Math.min(here.left, next.left);
    const right = Math.max(here.left + here.width, next.left + next.width);
    frames.push({ left: `${left - end.left}px`, width: `${right - left}px` });
  }
  return frames;
}
