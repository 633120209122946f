/*
 * Opens two dialogs through the real service and checks that the page's `aria-hidden` is set while
 * they stand and gone once both have closed.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Dialogs } from './dialogs.service';

@Component({ selector: 'a-dialog', template: 'Pago', changeDetection: ChangeDetectionStrategy.OnPush })
class DialogComponent {}

it('lets screen readers back to the page when two dialogs close at once', async () => {
  const page = document.body.appendChild(document.createElement('ion-router-outlet'));
  const both = ['Pagamento', 'Aviso'].map((label) =>
    TestBed.inject(Dialogs).open(DialogComponent, { label }),
  );
  // Another test's dialog may still be on its way out.
  await vi.waitFor(() => {
    const shown = [...document.querySelectorAll('ion-modal.show-modal')];
    expect(shown.filter((dialog) => dialog.querySelector('a-dialog'))).toHaveLength(2);
  });
  expect(page.getAttribute('aria-hidden')).toBe('true');
  // Both `close()` calls run before either is awaited, so both dialogs are off the service's list
  // when the first one finishes and looks for others.
  await Promise.all(both.map((dialog) => dialog.close()));
  expect(page.getAttribute('aria-hidden')).toBeNull();
  page.remove();
});
