import type { FormOption } from '../../components/forms/form.model';

export interface Till {
  id: number;
  code: string;
  terminal: string;
  description: string;
  location: string;
}

export interface Company {
  code: string;
  company_name: string;
  /** Where this user worked last; 0 when nowhere yet. */
  last_till_id?: number;
  tills?: Till[];
}

export const companyOptions = (companies: readonly Company[]): FormOption[] =>
  companies.map(({ code, company_name }) => ({ value: code, text: company_name }));

export const tillOptions = (company: Company | undefined): FormOption[] =>
  (company?.tills ?? []).map(({ code, terminal, description, location }) => ({
    value: code,
    text: `${terminal}: ${description} [${location}]`,
  }));

/** The till to start from: the wanted one, else the only one there is. */
export function tillToChoose(company: Company | undefined, wantedId: number | undefined): string | null {
  const tills = company?.tills ?? [];
  const wanted = tills.find(({ id }) => id === wantedId) ?? (tills.length === 1 ? tills[0] : undefined);
  return wanted?.code ?? null;
}
