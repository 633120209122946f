/*
 * Checks that alerts and dialogs still get drawn when a page throws in every change detection
 * pass. The overlays are attached first and the broken page after them, as views are checked in
 * the order of attachment. Each `draw` then forces a pass that fails at the page, and the test
 * looks at what reached the document all the same.
 */
import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  createComponent,
  EnvironmentInjector,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Dialogs } from './dialogs.service';
import { drawOverlays } from './draw-overlays';
import { LoadersService } from './loaders.service';

@Component({
  selector: 'a-page',
  template: '{{ companies.map(name) }}',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class BrokenPage {
  /**
   * A plain object has no `map`, so the template throws whenever it is evaluated.
   */
  protected readonly companies = {} as string[];
  protected readonly name = String;
}

@Component({
  selector: 'a-refusal',
  template: 'Sessão Terminada',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class RefusalComponent {}

it('goes on asking and refusing above a page that throws while it is drawn', async () => {
  // jsdom knows the element, but not how it opens.
  HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
    this.open = true;
  };
  HTMLDialogElement.prototype.close ??= function (this: HTMLDialogElement) {
    this.open = false;
  };
  TestBed.configureTestingModule({ rethrowApplicationErrors: false });
  const app = TestBed.inject(ApplicationRef);
  TestBed.runInInjectionContext(drawOverlays);
  const page = createComponent(BrokenPage, { environmentInjector: TestBed.inject(EnvironmentInjector) });
  app.attachView(page.hostView);
  const draw = () => {
    // An OnPush page that isn't marked would be skipped, and the pass would succeed without
    // testing anything.
    page.changeDetectorRef.markForCheck();
    expect(() => app.tick()).toThrow();
  };
  draw();

  const loaders = TestBed.inject(LoadersService);
  void loaders.confirmActionAlert('Confirma Sair?');
  draw();
  expect(document.querySelector('app-overlays')?.textContent).toContain('Confirma Sair?');
  loaders.alerts.answer(true);

  const dialog = TestBed.inject(Dialogs).open(RefusalComponent, { label: 'Erro' });
  draw();
  // The dialog's frame is fetched and presented asynchronously, so its text can't be expected
  // right after the pass.
  await vi.waitFor(() => expect(document.querySelector('ion-modal')?.textContent).toBe('Sessão Terminada'));
  await dialog.close();
});
