import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

/** The e-mails that signed in on this device: a touch takes one, and the list stays open until it is closed. */
@Component({
  selector: 'component-email-history',
  template: `
    <header class="tk-header"><h2 class="tk-title">Seleccione um E-mail:</h2></header>
    <div class="tk-body tk-scroll">
      <ul class="tk-rows" role="radiogroup" aria-label="E-mails">
        @for (email of emails(); track email) {
          <li role="presentation">
            <button
              type="button"
              role="radio"
              class="tk-row"
              [class.is-chosen]="email === chosen()"
              [attr.aria-checked]="email === chosen()"
              (click)="pick.emit(email)"
            >
              <span class="tk-main tk-cut">{{ email }}</span>
            </button>
          </li>
        }
      </ul>
    </div>
    <footer class="tk-footer">
      <button type="button" class="tk-key color-primary" (click)="dismiss.emit()">Fechar</button>
    </footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmailHistoryComponent {
  readonly emails = input.required<readonly string[]>();
  readonly chosen = input('');
  readonly pick = output<string>();
  readonly dismiss = output<void>();
}
