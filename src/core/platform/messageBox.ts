/**
 * A message that stands in front of everything until one of its buttons is pressed; answers which, or -1 after Escape.
 * The desktop host sends this function to the page as text: it can use nothing from outside itself.
 */
export function showMessageBox(title: string, text: string, buttons: string[]): Promise<number> {
  const box = document.createElement('dialog');
  const add = (tag: string, content: string, style: string, parent: HTMLElement = box): HTMLElement => {
    const element = document.createElement(tag);
    element.textContent = content;
    element.dir = 'auto';
    element.style.cssText = style;
    parent.append(element);
    return element;
  };
  box.style.cssText =
    'max-width:min(480px,90vw);padding:24px;border:0;border-radius:12px;box-shadow:0 8px 40px #0006;color:#1c2233;background:#fff;font:16px/1.5 sans-serif';
  const heading = add('h2', title, 'margin:0 0 12px;font-size:20px');
  const message = add('p', text, 'margin:0 0 24px;white-space:pre-line');
  const row = add('div', '', 'display:flex;justify-content:flex-end;gap:12px');
  heading.id = `message-${crypto.randomUUID()}`;
  message.id = `${heading.id}-text`;
  box.setAttribute('aria-labelledby', heading.id);
  box.setAttribute('aria-describedby', message.id);
  document.body.append(box);

  return new Promise((resolve) => {
    let pressed = -1;
    const style =
      'min-height:44px;min-width:88px;padding:0 20px;border:0;border-radius:8px;background:#2f4aa3;color:#fff;font:inherit';
    buttons.forEach((label, index) => {
      add('button', label, style, row).addEventListener('click', () => {
        pressed = index;
        box.close();
      });
    });
    box.addEventListener('close', () => {
      box.remove();
      resolve(pressed);
    });
    box.showModal();
  });
}
