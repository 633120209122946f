import * as icons from './icon-list';

const pictures = new Map(
  Object.entries(icons).map(([name, picture]) => [
    name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`),
    picture.slice(picture.indexOf('<svg')),
  ]),
);
const drawings = new Map<string, DocumentFragment>();

/** The icon's picture, empty for one that isn't in the list. Each is parsed once: a screen shows dozens of them. */
export function drawingOf(name: string): Node {
  let drawing = drawings.get(name);
  if (!drawing) {
    drawing = document.createRange().createContextualFragment(pictures.get(name) ?? '');
    drawings.set(name, drawing);
  }
  return drawing.cloneNode(true);
}
