import type { FormOption } from '../../components/forms/form.model';
import { brokenReply } from '../../core/http/failure.rules';
import type { CompanyEntry } from '../../core/records/company.model';
import { isPlainObject } from '../../core/utils/values.rules';

/** The list as the page needs it: one that is none must not reach the screen, which would draw nothing at all any more. */
export function companiesFrom(reply: unknown): CompanyEntry[] {
  if (!Array.isArray(reply)) throw brokenReply();
  return reply
    .filter((company) => isPlainObject(company) && company['code'])
    .map((company) => ({ ...company, tills: Array.isArray(company.tills) ? company.tills : [] }));
}

export const companyOptions = (companies: readonly CompanyEntry[]): FormOption[] =>
  companies.map(({ code, company_name }) => ({ value: code, text: company_name }));

export const tillOptions = (company: CompanyEntry | undefined): FormOption[] =>
  (company?.tills ?? []).map(({ code, terminal, description, location }) => ({
    value: code,
    text: `${terminal}: ${description} [${location}]`,
  }));

/** The till to start from: the wanted one, else the only one there is. */
export function tillToChoose(company: CompanyEntry | undefined, wantedId: number | undefined): string | null {
  const tills = company?.tills ?? [];
  const wanted = tills.find(({ id }) => id === wantedId) ?? (tills.length === 1 ? tills[0] : undefined);
  return wanted?.code ?? null;
}
