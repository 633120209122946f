/*
 * Puts up a row of keys that open message overlays of LoadersService with fixed example texts.
 * Most keys call the service straight from the template; the question and the error go through
 * methods of the class, because one waits for an answer and the other passes a list.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';

@Component({
  selector: 'app-section-overlays',
  template: `
    <div style="display: flex; flex-wrap: wrap; gap: 8px">
      <button type="button" class="tk-key" (click)="confirm()">Pergunta</button>
      <button type="button" class="tk-key" (click)="fail()">Erro</button>
      <button type="button" class="tk-key" (click)="loaders.presentLoadingMessage('Lista de Clientes')">
        Espera
      </button>
      <button type="button" class="tk-key" (click)="loaders.showInfoMessage('Mesa 12', 'Conta pedida')">
        Aviso
      </button>
      <button type="button" class="tk-key" (click)="loaders.showSuccessMessage('Produto guardado')">
        Sucesso
      </button>
      <button
        type="button"
        class="tk-key"
        (click)="loaders.showErrorMessage('Sem papel', 'Impressora da cozinha')"
      >
        Falha
      </button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OverlaysSection {
  /**
   * Protected and not private, because the template calls it too.
   */
  protected readonly loaders = inject(LoadersService);

  protected async confirm(): Promise<void> {
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma Cancelar Venda?',
      'Ao confirmar, todos os items da venda serão apagados e a venda será eliminada.',
      { color: 'danger' },
    );
    // The answer goes into a second overlay, so both ways out of the question can be told apart on
    // the screen.
    this.loaders.showInfoMessage(isConfirmed ? 'Confirmado' : 'Não confirmado');
  }

  protected fail(): void {
    // Two reasons for one failure, to see how a list of them is laid out.
    this.loaders.handleLoadingMessageError('Guardar Cliente', ['contribuinte inválido', 'indique a cidade']);
  }
}
