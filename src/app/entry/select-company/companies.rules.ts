import type { FormOption } from '../../components/forms/form.model';
import type { CompanyEntry } from '../../core/records/company.model';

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
