import type { Branding } from '../../core/records/agent.model';
import type { AuthService } from '../../core/session/auth.service';
import type { Agent } from './agent';

/** The company's own look, which the master station's agent keeps. */
export const brandingOperations = (agent: Agent, session: AuthService) => {
  const company = () => encodeURIComponent(session.companyCode);
  return {
    posBrandingGetAll: async (): Promise<Branding> =>
      (await agent.get<Branding | null>('master', `branding/${company()}/get_all/`)) ?? {},
    posBrandingGetImageUrl: async (file: string): Promise<string> =>
      `${await agent.urlOf('master')}${company()}/images/${encodeURIComponent(file)}`,
  };
};
