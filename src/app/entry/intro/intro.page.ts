import {
  ChangeDetectionStrategy,
  Component,
  inject,
  type OnDestroy,
  type OnInit,
  signal,
} from '@angular/core';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { EntryFrameComponent } from '../frame/entry-frame.component';

const STEP = 750;
const TEXTS = [
  ['A Carregar Empresa e Utilizadores...', 'Por Favor Aguarde!'],
  ['A Carregar Produtos e Famílias...', 'Por Favor Aguarde!'],
  ['A Carregar Ponto de Venda...', 'Por Favor Aguarde!'],
  ['O seu Ponto de Venda está Pronto!', 'Seja Bem-Vindo!'],
];

/** Every start passes here: it loads the user record and enters the till, unless the session takes another road. */
@Component({
  selector: 'app-intro',
  imports: [EntryFrameComponent],
  template: `
    <component-entry-frame [useFooter]="false">
      <div class="progress" role="progressbar" aria-label="A Carregar"></div>
      <p role="status">
        @for (line of text(); track $index) {
          <span>{{ line }}</span>
        }
      </p>
    </component-entry-frame>
  `,
  styleUrl: './intro.page.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntroPage implements OnInit, OnDestroy {
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);

  private readonly start = this.navService.takeStart();
  protected readonly text = signal<readonly string[]>(TEXTS[0]!);
  private timers: ReturnType<typeof setTimeout>[] = [];

  async ngOnInit(): Promise<void> {
    this.timers = [
      ...TEXTS.map((text, step) => setTimeout(() => this.text.set(text), step * STEP)),
      // A restart of the running session does not wait for a slow cloud service: its record is still here.
      setTimeout(() => this.enter(), TEXTS.length * STEP),
    ];
    const ready = await this.auth.loadUser(true);
    if (ready && this.timers.length) this.enter();
  }

  ngOnDestroy(): void {
    this.stop();
  }

  /** Once: on a busy machine this page outlives its way on, and would lead back home who has gone further since. */
  private enter(): void {
    if (!this.settings.hasAccessPos || this.loaders.isSessionDenied) return;
    this.stop();
    this.navService.navigateTo(this.start);
  }

  private stop(): void {
    this.timers.forEach(clearTimeout);
    this.timers = [];
  }
}
