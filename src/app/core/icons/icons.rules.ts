import * as icons from './icon-list';

const drawings = new Map(
  Object.entries(icons).map(([name, picture]) => [
    name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`),
    picture.slice(picture.indexOf('<svg')),
  ]),
);

/** The picture as markup; nothing for an icon that isn't in the list. */
export const drawingOf = (name: string): string => drawings.get(name) ?? '';
