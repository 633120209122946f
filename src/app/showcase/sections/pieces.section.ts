/*
 * Lays out the rows, badges, readouts, cards, fields and switches of the kit side by side, each in
 * several states. Nearly all of it is fixed markup; the sale lines come from the `lines` field and
 * the readout figures from a list inside the template. Nothing here handles a click or keeps
 * state, so the keys and rows serve for their looks and their native focus and press behaviour
 * alone.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';

/**
 * The colour of a line drives two classes that exclude each other: 'danger' gives color-danger and
 * has-bar, while an empty colour gives is-chosen and no bar. Each readout hands its length to the
 * stylesheet as --chars: '8,49 €' gives 6, '1.284,90 €' gives 10 and '12.345,67 €' gives 11, so
 * the style can size the figure by it. In the grid, min(340px, 100%) keeps a column from growing
 * wider than a container under 340px. With a 20px gap, a container of 700px holds two columns and
 * one of 1100px holds three.
 */
@Component({
  selector: 'app-section-pieces',
  imports: [IconComponent],
  template: `
    <div class="columns">
      <div>
        <h3 class="text-muted">Lines: sent, in consultation, to annul, selected</h3>
        <div class="tk-rows is-striped">
          @for (line of lines; track line.name) {
            <button
              type="button"
              class="tk-row is-line color-{{ line.color }}"
              [class.has-bar]="line.color"
              [class.is-chosen]="!line.color"
            >
              <span class="tk-main">
                <span class="tk-name">{{ line.name }}</span>
                <span class="tk-second"
                  ><b>{{ line.quantity }}</b> x {{ line.price }}</span
                >
              </span>
              <span class="tk-amount">{{ line.total }}</span>
            </button>
          }
        </div>

        <h3 class="text-muted">List</h3>
        <div class="tk-rows">
          <div class="tk-group"><span>Hoje</span><span>24 de Julho de 2026</span></div>
          <button type="button" class="tk-row">
            <tk-icon name="calendar-outline" aria-hidden="true" />
            <span class="tk-main">
              <span class="tk-name">Pagamento a 30 Dias</span>
              <span class="tk-second">FT A/318 - C0042: Padaria Central de Aveiro, Lda às 11:57</span>
            </span>
            <span class="tk-badge color-danger">Em Dívida</span>
            <span class="tk-amount">184,20&nbsp;€</span>
          </button>
          <div class="tk-row">
            <tk-icon name="card-outline" aria-hidden="true" />
            <span class="tk-main"><span class="tk-name ink-danger">-Multibanco</span></span>
            <span class="tk-amount ink-danger">-4,90&nbsp;€</span>
          </div>
        </div>
      </div>

      <div class="stack">
        <h3 class="text-muted">Readout: the figure always fits</h3>
        @for (figure of ['8,49 €', '1.284,90 €', '12.345,67 €']; track figure) {
          <div class="tk-readout">
            <span class="tk-label">Total<span class="tk-second">PVP 1</span></span>
            <output class="tk-figure" [style.--chars]="figure.length">{{ figure }}</output>
          </div>
        }
        <button type="button" class="tk-card">
          <span class="tk-label"
            >Cliente:<span class="tk-second tk-cut">Padaria Central de Aveiro, Lda</span></span
          >
          <span class="tk-value">509 123 457</span>
        </button>
      </div>

      <div class="stack">
        <h3 class="text-muted">Fields, empty list</h3>
        <div class="fields">
          <input class="tk-field" aria-label="Texto" value="Texto" />
          <input class="tk-field is-active" aria-label="Em uso" value="Em uso" />
          <input class="tk-field is-wrong" aria-label="Erro" value="Erro" />
        </div>
        <label class="switch">
          <span class="tk-label">Guardar Credenciais</span>
          <input type="checkbox" role="switch" class="tk-switch" checked />
        </label>
        <div class="tk-rows tk-empty">Não foram encontrados registos.</div>
        <div class="tk-cobalt tk-pattern cobalt">
          <button type="button" class="tk-key">Voltar ao Menu</button>
          <div class="tk-paper"><span class="ink-primary">Papel</span></div>
        </div>
      </div>
    </div>
  `,
  styles: `
    .columns {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(340px, 100%), 1fr));
      gap: 20px;
    }
    .stack {
      display: flex;
      flex-direction: column;
      gap: 8px;
    }
    .fields {
      display: flex;
      gap: 8px;
    }
    .tk-readout {
      min-height: 92px;
    }
    .switch {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
    .cobalt {
      padding: 24px;
      border-radius: var(--tk-r-tile);
      > * {
        padding: 12px;
      }
    }
    h3 {
      margin: 16px 0 8px;
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PiecesSection {
  /**
   * One line for each state named in the heading, in the same order; the last has no colour and so
   * shows as the chosen one. Quantities, prices and totals are ready-made texts and nothing works
   * them out: 2 at 12,50 € is written as 25,00 €, and -1 at 2,50 € as -2,50 €. Whoever changes a
   * quantity has to change its total by hand. The names must stay different from each other,
   * because the template tracks the rows by them.
   */
  protected readonly lines = [
    { name: 'Bife à Casa', quantity: '2 UNI', price: '12,50 €', total: '25,00 €', color: 'success' },
    { name: 'Arroz de Pato', quantity: '1 UNI', price: '9,80 €', total: '9,80 €', color: 'warning' },
    { name: 'Sopa do Dia', quantity: '-1 UNI', price: '2,50 €', total: '-2,50 €', color: 'danger' },
    { name: 'Café Expresso', quantity: '1 UNI', price: '0,80 €', total: '0,80 €', color: '' },
  ];
}
