/** Before the state is restored nothing else is drawn, so the page's own overlay tells why that takes so long. */
export function sayOnSplash(text: string): void {
  const line = document.createElement('p');
  line.textContent = text;
  document.querySelector('#splash-overlay > :not(img)')?.replaceWith(line);
}
