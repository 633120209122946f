import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';

/** Stands in the place of a page that the operator has no right to. */
@Component({
  selector: 'component-no-permissions',
  imports: [IconComponent],
  template: `
    <tk-icon class="ink-danger" name="close-circle-outline" aria-hidden="true" />
    <h2 class="tk-title">Não tem Permissões de Acesso!</h2>
    <p>
      Por favor verifique os seus níveis de acesso a esta empresa e tente novamente.<br /><br />
      Caso o erro persista, por favor contacte a administração da empresa ou fale com o nosso suporte através
      dos canais disponíveis.
    </p>
  `,
  host: { class: 'tk-cobalt' },
  styles: `
    :host {
      display: grid;
      place-content: center;
      justify-items: center;
      gap: 16px;
      box-sizing: border-box;
      height: 100%;
      padding: 24px;
      border-radius: var(--tk-r-tile);
      text-align: center;
    }
    tk-icon {
      font-size: 72px;
    }
    p {
      max-width: 34rem;
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoPermissionsComponent {}
