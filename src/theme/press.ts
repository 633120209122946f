/**
 * Gives the touched key its pressed look at once. The browser's own `:active` waits on a touch
 * screen until it knows that the finger will not scroll.
 */
export function showPresses(document: Document): void {
  document.addEventListener(
    'pointerdown',
    (event) => {
      if (event.button !== 0) return;
      const piece = (event.target as Element).closest('button, [role="button"], [role="option"]');
      if (!piece || piece.matches(':disabled, [aria-disabled="true"]')) return;
      piece.classList.add('is-pressed');
      const release = () => {
        removeEventListener('pointerup', release, true);
        removeEventListener('pointercancel', release, true);
        // A quick tap would otherwise be over before the screen was drawn once.
        setTimeout(() => piece.classList.remove('is-pressed'), 35);
      };
      addEventListener('pointerup', release, true);
      addEventListener('pointercancel', release, true);
    },
    { capture: true, passive: true },
  );
}
