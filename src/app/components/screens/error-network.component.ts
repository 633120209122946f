import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

@Component({
  selector: 'component-error-network',
  template: ``,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ErrorNetworkComponent {
  /** "server", "denied", a message to show, or nothing when there is no internet connection. */
  readonly error = input('');
  readonly isUnauthorizedError = input(false);

  /** "Iniciar Nova Sessão" or "Tentar Novamente" was pressed: whoever opened the screen closes it. */
  readonly dismiss = output<void>();
}
