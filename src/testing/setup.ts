import { registerIcons } from '../app/icons';

// jsdom lacks these two; Ionic's parts only ask that they exist.
class NoObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
  takeRecords(): [] {
    return [];
  }
}
Object.assign(globalThis, { IntersectionObserver: NoObserver, ResizeObserver: NoObserver });
registerIcons();
