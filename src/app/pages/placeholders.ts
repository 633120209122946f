/*
 * Provides bare pages for trying out the session: one tries to restore the user on arrival, one
 * signs in with a name and password, one only shows a text, and one shows the company and signs
 * out. Both ways in end at `gotoPos`, and all session state is left to `AuthService`.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { AuthService } from '../core/session/auth.service';

// These four stand where the entry pages will: just enough to try the session out.

@Component({
  selector: 'app-intro',
  imports: [IonContent],
  template: `<ion-content>Tessaro</ion-content>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntroPlaceholder {
  constructor() {
    // Taken before the promise starts, because `inject` works only while the constructor runs, not
    // in the later `then`.
    const navService = inject(NavService);
    // When `loadUser` gives a falsy answer, no navigation follows and this page stays.
    void inject(AuthService)
      .loadUser(true)
      .then((mayEnter) => mayEnter && navService.gotoPos());
  }
}

@Component({
  selector: 'app-login',
  imports: [IonContent],
  template: `
    <ion-content>
      <input #username aria-label="E-mail" type="email" />
      <input #password aria-label="Palavra-Passe" type="password" />
      <button type="button" (click)="signIn(username.value, password.value)">Iniciar Sessão</button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPlaceholder {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly authService = inject(AuthService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);

  /**
   * Keeps the loading message up until the session is entered or has failed, and navigates only
   * after success.
   */
  protected async signIn(username: string, password: string): Promise<void> {
    this.loaders.presentLoadingMessage('A Iniciar Sessão...<br>Por Favor Aguarde.', true);
    try {
      // Two waits in one line: the reply to `signIn` is what `enterSession` works with, so a
      // failure of either lands in the `catch`.
      await this.authService.enterSession(await this.apiRoutes.signIn({ username, password }));
      this.loaders.hideLoadingMessage();
      this.navService.gotoPos();
    } catch (error) {
      // Stands in for `hideLoadingMessage`, which is skipped when something above throws.
      this.loaders.handleLoadingMessageError('Entrar na Conta', error);
    }
  }
}

@Component({
  selector: 'app-select-company',
  imports: [IonContent],
  template: `<ion-content>Escolha a Empresa</ion-content>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectCompanyPlaceholder {}

@Component({
  selector: 'app-pos',
  imports: [IonContent],
  template: `
    <ion-content>
      <p>{{ authService.companyName }}</p>
      <button type="button" (click)="authService.logout()">Sair</button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PosPlaceholder {
  /**
   * Not private, since the template reads it.
   */
  protected readonly authService = inject(AuthService);
}
