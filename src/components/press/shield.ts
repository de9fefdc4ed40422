import { ABOVE_LAYERS } from '../layers/layerStack';

/** As long as a finger is on its way before its owner has seen that the page is another. */
const REACTION_TIME = 250;

/**
 * For a page that moves by itself: whoever is about to press, or has the finger on the screen already, meant what stood
 * there before, and would sell the product beside it. Until they have seen it, nothing can be pressed.
 */
export function shieldPage(): void {
  const shield = document.createElement('div');
  for (const [name, value] of Object.entries(ABOVE_LAYERS)) shield.setAttribute(name, value);
  Object.assign(shield.style, { position: 'fixed', inset: '0', zIndex: '1000000' });
  // Nor does it take the focus, or have a finger that stays longer press what then lies below it.
  for (const start of ['mousedown', 'touchstart']) shield.addEventListener(start, (event) => event.preventDefault());
  document.body.append(shield);
  setTimeout(() => shield.remove(), REACTION_TIME);
}

/** The same for a part of the page that has changed by itself. */
export function shieldPart(part: HTMLElement): void {
  part.style.pointerEvents = 'none';
  setTimeout(() => part.style.removeProperty('pointer-events'), REACTION_TIME);
}
