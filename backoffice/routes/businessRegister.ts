import type { CompanyDetails, RegisteredCompany } from '@/features/crm/register/businessRegister';
import type { Call, Routes } from '../call';
import { Answer } from '../call';

declare module '../tables' {
  interface TableRows {
    registeredCompanies: RegisteredCompany & { details: CompanyDetails };
  }
}

/** The register's own service, which is open to everybody. */
function autocomplete({ tables, query }: Call): Answer {
  const word = (query.get('q') ?? '').toLowerCase();
  const found = tables.all('registeredCompanies').filter(({ name }) => name.toLowerCase().includes(word));
  return new Answer({ status: 'OK', data: found.map(({ details: _, ...company }) => company) });
}

function companyDetails({ tables, query }: Call) {
  const code = query.get('CompanyCode');
  const company = tables.all('registeredCompanies').find(({ reg_code }) => `${reg_code}` === code);
  return { businesses: company ? [company.details] : [] };
}

export const businessRegisterRoutes: Routes = {
  'GET est/api/autocomplete': { access: 'open', run: autocomplete },
  'GET EBusinessRegister/CompanyDetails': companyDetails,
};
