/*
 * Builds both dialog animations with one function, which fades the backdrop and the window
 * together. `motion` is called while the module loads, above its declaration, so it must remain a
 * hoisted function; a `const` would throw.
 */
import { createAnimation, type AnimationBuilder } from '@ionic/core/components';

/** Dialogs come in quickly from a little below, and only fade when they leave. */
export const dialogMotion = {
  modalEnter: motion(160, true),
  modalLeave: motion(100, false),
} satisfies Record<string, AnimationBuilder>;

function motion(duration: number, isEntering: boolean): AnimationBuilder {
  const [from, to] = isEntering ? [0, 1] : [1, 0];
  return (dialog: HTMLElement) => {
    const parts = dialog.shadowRoot ?? dialog;
    const backdrop = createAnimation()
      .addElement(parts.querySelector('ion-backdrop')!)
      .fromTo('opacity', from, to);
    const piece = createAnimation()
      .addElement(parts.querySelector('.modal-wrapper')!)
      .beforeStyles({ transform: 'none', opacity: 1 })
      .fromTo('opacity', from, to);
    if (isEntering) piece.fromTo('transform', 'translateY(8px)', 'none');
    // Duration and easing are set once here; both parts take them from this parent, so they end
    // together.
    return createAnimation()
      .addElement(dialog)
      .easing(isEntering ? 'cubic-bezier(.2,.8,.2,1)' : 'linear')
      .duration(duration)
      .addAnimation([backdrop, piece]);
  };
}
