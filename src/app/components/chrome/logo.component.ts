import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The product's mark, with its name beside it where it stands for the whole product. As large as the letters around it. */
@Component({
  selector: 'component-logo',
  template: `
    <svg viewBox="0 0 36 36" aria-hidden="true">
      <path class="strong" d="M0 0h17v17A17 17 0 0 1 0 0M19 36V19a17 17 0 0 1 17 17" />
      <path class="weak" d="M36 0v17H19A17 17 0 0 1 36 0M0 19h17A17 17 0 0 1 0 36" />
    </svg>
    @if (useName()) {
      <span>Tessaro</span>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: 0.36em;
      font-weight: 600;
      letter-spacing: -0.02em;
      line-height: 1;
    }
    svg {
      width: 1.24em;
      height: 1.24em;
    }
    .strong {
      fill: var(--tk-mark);
    }
    .weak {
      fill: var(--tk-mark-weak);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoComponent {
  readonly useName = input(false);
}
