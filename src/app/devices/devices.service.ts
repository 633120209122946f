import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BrandingPlace } from '../core/enums';
import { environment } from '../core/environment';
import { ApiService } from '../core/http/api.service';
import { QueryValues } from '../core/http/query.rules';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import { AuthService } from '../core/session/auth.service';
import { TokensService } from '../core/session/tokens.service';
import { Branding, PlaceStyle, screensaverStyles } from './branding.rules';
import { Addresses, isMasterStation } from './master-station.rules';

/** What the agent says about itself. */
export interface AgentStatus {
  useBranding?: boolean;
  useSync?: boolean;
}

/** A browser that keeps the page from the agent looks just like an agent that is switched off. */
export type AgentState = 'there' | 'not-there' | 'not-allowed';

/** The device agent: the program that drives the peripherals of a station. */
@Injectable({ providedIn: 'root' })
export class DevicesService {
  private readonly http = inject(HttpClient);
  private readonly api = inject(ApiService);
  private readonly authService = inject(AuthService);
  private readonly tokens = inject(TokensService);
  private readonly platform = inject(PlatformService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);

  private decision: { location: string; isMaster: Promise<boolean> } | null = null;

  getRequest<T = any>(url: string, query?: QueryValues): Promise<T> {
    return firstValueFrom(this.http.get<T>(this.api.addEndpointQuery(url, query)));
  }

  postRequest<T = any>(url: string, body: unknown = {}): Promise<T> {
    return firstValueFrom(this.http.post<T>(url, body));
  }

  /** The agent that drives the peripherals: in a location of several stations the master's. */
  getDevicesUrl(forceLocal = false): string {
    return forceLocal || !this.authService.locationPosUseMultiStation ? this.localUrl : this.masterUrl;
  }

  /** The agent that keeps what the stations of the location share. */
  async getPosMasterIp(): Promise<string> {
    return (await this.isPosMaster()) ? this.localUrl : this.masterUrl;
  }

  /** Whether this station keeps the location's sales. Never rejects: in doubt it does not. */
  async isPosMaster(): Promise<boolean> {
    const { locationPosUseMultiStation: hasMaster, companyCode, locationId } = this.authService;
    if (!hasMaster) return true;
    const { mac, ip } = this.masterAddresses;
    // Another company, location or master station asks for another decision.
    const location = [companyCode, locationId, mac, ip].join('|');
    if (this.decision?.location !== location) {
      const decision = { location, isMaster: this.decideMaster() };
      this.decision = decision;
      decision.isMaster.catch(() => {
        // An agent that starts later than the till is asked again.
        if (this.decision === decision) this.decision = null;
      });
    }
    return this.decision.isMaster.catch(() => false);
  }

  async getAddresses(): Promise<Addresses> {
    const reply = await this.getRequest(`${this.localUrl}mac_address/`);
    return { mac: reply?.mac_address || '', ip: reply?.ip_address || '' };
  }

  async getMacAddress(): Promise<string> {
    return (await this.getAddresses()).mac;
  }

  async getIpAddress(): Promise<string> {
    return (await this.getAddresses()).ip;
  }

  async getStatus(): Promise<AgentStatus> {
    const isOwnMaster = this.platform.isWeb && (await this.isPosMaster());
    return (await this.getRequest<AgentStatus>(`${this.getDevicesUrl(isOwnMaster)}status/`)) ?? {};
  }

  async getState(): Promise<AgentState> {
    try {
      await this.getStatus();
      return 'there';
    } catch {
      return (await isLocalNetworkDenied()) ? 'not-allowed' : 'not-there';
    }
  }

  /** The sign-in that the station's own agent keeps in the protected store of its computer. */
  async getCredentials(): Promise<{ username: string; password: string }> {
    const reply = await this.getRequest(`${this.localUrl}credentials/`);
    return { username: reply?.username || '', password: reply?.password || '' };
  }

  setCredentials(username: string, password: string): Promise<unknown> {
    return this.postRequest(`${this.localUrl}set_credentials/`, { username, password });
  }

  /** The open sales of all locations that the master station keeps, by their keys. */
  async getPosSales<Sale>(): Promise<Record<string, Sale>> {
    return (await this.getRequest(`${await this.getPosMasterIp()}pos_sales/`)) ?? {};
  }

  /** The desktop shell closes the till; without an agent nothing happens. */
  closeApp(): void {
    this.getRequest(`${this.localUrl}quit/`).catch(() => undefined);
  }

  /** The desktop shell leaves the till for its own menu. */
  backToHardware(): void {
    this.getRequest(`${this.localUrl}quit_desktop/`).catch(() => undefined);
  }

  async leaveApp(): Promise<void> {
    const wait = this.loaders.presentLoadingMessage('A Sair da Aplicação...<br>Por Favor Aguarde.', true);
    this.tokens.quitApplication = true;
    if (this.platform.isWeb && !(await this.tokens.useToken())) {
      location.assign(`${environment.BASE_URL}/accounts/logout/`);
      return;
    }
    wait.hide();
    this.navService.gotoLogin();
  }

  backToBackoffice(): void {
    this.loaders.presentLoadingMessage('A Voltar ao BackOffice...<br>Por Favor Aguarde.', true);
    const query = new URLSearchParams({
      company_code: this.authService.companyCode,
      terminal_mac_address: '-1',
      next_mode: 'backoffice',
    });
    location.assign(`${environment.BASE_URL}/select_company/company_auto_login/?${query}`);
  }

  /** Gives a place the look of the company. Without branding, or without its agent, the place keeps its own. */
  async applyPosBranding(place: BrandingPlace): Promise<void> {
    const { companyCode } = this.authService;
    if (place !== BrandingPlace.screensaver || !companyCode) return;
    try {
      if (!(await this.getStatus()).useBranding) return;
      const base = await this.getPosMasterIp();
      const company = encodeURIComponent(companyCode);
      const branding = await this.getRequest<Branding>(`${base}branding/${company}/get_all/`);
      applyStyles(screensaverStyles(branding, `${base}${company}/images/`));
    } catch {
      // The look is no reason to disturb anybody.
    }
  }

  private get localUrl(): string {
    return this.authService.locationPosMasterStationLocalhostWithPort;
  }

  private get masterUrl(): string {
    return this.authService.locationPosMasterStationIpWithPort;
  }

  private get masterAddresses(): Addresses {
    return {
      mac: this.authService.locationPosMasterStationMac,
      ip: this.authService.locationPosMasterStationIp,
    };
  }

  private async decideMaster(): Promise<boolean> {
    if (!this.platform.isWeb) return false;
    return isMasterStation(this.masterAddresses, await this.getAddresses());
  }
}

async function isLocalNetworkDenied(): Promise<boolean> {
  try {
    const name = 'local-network-access' as PermissionName;
    return (await navigator.permissions.query({ name })).state === 'denied';
  } catch {
    // Browsers without this permission let every page through.
    return false;
  }
}

function applyStyles(places: readonly PlaceStyle[]): void {
  for (const { selector, styles } of places) {
    for (const element of document.querySelectorAll<HTMLElement>(selector)) {
      for (const [name, value] of Object.entries(styles)) {
        if (value) element.style.setProperty(name, value, 'important');
      }
    }
  }
}
