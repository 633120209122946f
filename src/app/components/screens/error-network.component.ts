/*
 * Turns the text in `error` into a full screen through `errorScreenText`, and offers one or two
 * ways out of it. A change of `error` recomputes icon, heading, line and keys together, because
 * the template reads them all from the one computed `text`. Both keys first emit `dismiss`, so
 * that the owner can take the screen away, and then hand over to the session or to the navigation.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { deployment } from '../../core/environment';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { NavService } from '../../core/navigation/nav.service';
import { AuthService } from '../../core/session/auth.service';
import { errorScreenText } from './error-screen.rules';

/** Stops all work until the operator starts a new session or tries again; nothing else closes it. */
@Component({
  selector: 'component-error-network',
  imports: [IconComponent, MarkupDirective],
  template: `
    <div class="tk-body tk-scroll">
      <tk-icon [class]="text().color" [name]="text().icon" aria-hidden="true" />
      <h1 class="tk-title" [markup]="text().heading"></h1>
      @if (text().line) {
        <p>{{ text().line }}</p>
      }
      @if (text().useContact) {
        <p class="contact">
          Caso o erro persista, por favor
          @if (support?.contactUrl; as url) {
            <a target="_blank" rel="noopener" [href]="url">contacte-nos</a>
          } @else {
            <span>contacte-nos</span>
          }
          <br />
          @if (support?.siteUrl; as url) {
            através dos canais disponíveis em <a target="_blank" rel="noopener" [href]="url">{{ url }}</a>.
          } @else {
            através dos canais disponíveis.
          }
        </p>
      }
    </div>
    <footer class="tk-footer">
      <button
        type="button"
        class="tk-key color-{{ text().canRetry ? 'tertiary' : 'primary' }}"
        (click)="startAnew()"
      >
        Iniciar Nova Sessão
      </button>
      @if (text().canRetry) {
        <button type="button" class="tk-key color-primary" (click)="retry()">Tentar Novamente</button>
      }
    </footer>
  `,
  styleUrl: './error-network.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ErrorNetworkComponent {
  /** "server", "denied", a message to show, or nothing when there is no internet connection. */
  readonly error = input('');
  readonly isUnauthorizedError = input(false);
  readonly dismiss = output<void>();

  private readonly auth = inject(AuthService);
  private readonly nav = inject(NavService);

  protected readonly support = deployment.support;
  /**
   * With "denied", `canRetry` is false: the retry key is gone and the key for a new session takes
   * the primary colour. In the other cases both keys stand there, with retry as the primary one.
   */
  protected readonly text = computed(() => errorScreenText(this.error()));

  /**
   * Emits before it logs out, and does not wait for the logout: the owner hears of the dismissal
   * whatever becomes of it.
   */
  protected startAnew(): void {
    this.dismiss.emit();
    void this.auth.onLogout();
  }

  /**
   * Keeps the session and has the navigation reload the till.
   */
  protected retry(): void {
    this.dismiss.emit();
    this.nav.reloadPos();
  }
}
