/*
 * Builds the requests that read and change a company's branding at the master station's agent.
 * Changes share one helper, which puts the company and the kind of change into the path.
 */
import type { Branding, BrandingPicture } from '../../core/records/agent.model';
import type { Settings } from '../../core/session/settings';
import type { Agent } from './agent';

/** The company's own look, which the master station's agent keeps. */
export const brandingOperations = (agent: Agent, session: Settings) => {
  // Read at each call, so operations built earlier use the company code that the session has by
  // then.
  const company = () => encodeURIComponent(session.companyCode);
  const post = (change: string, body: unknown) =>
    agent.post('master', `branding/${company()}/${change}/`, body);
  return {
    posBrandingGetAll: async (): Promise<Branding> =>
      (await agent.get<Branding | null>('master', `branding/${company()}/get_all/`)) ?? {},
    // Only builds the address and fetches nothing; encoding turns "a b.png" into "a%20b.png".
    posBrandingGetImageUrl: async (file: string): Promise<string> =>
      `${await agent.urlOf('master')}${company()}/images/${encodeURIComponent(file)}`,
    // A file cannot travel as JSON, so this body is a form.
    posBrandingSetImage: (key: BrandingPicture, file: File) => {
      const form = new FormData();
      form.append('key', key);
      form.append('image', file, file.name);
      return post('set_image', form);
    },
    posBrandingClearImage: (key: BrandingPicture) => post('clear_image', { key }),
    posBrandingSetValue: (key: keyof Branding, value: Branding[keyof Branding]) =>
      post('set_value', { key, value }),
    posBrandingClearValue: (key: keyof Branding) => post('clear_value', { key }),
    /** Values and pictures. */
    posBrandingClearAll: () => post('clear_all', {}),
  };
};
