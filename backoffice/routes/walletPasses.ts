import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';

declare module '../tables' {
  interface TableRows {
    /** Passes in the phones of clients, each bound to its owner's account. */
    passBindings: { id: number; clientCardId: number; templateType: number };
    mailedPasses: { clientCardId: number; email: string; languageCode: string; passType: number };
  }
}

function sendPass({ tables, body, newId }: Call): true {
  const sent = record(body);
  const email = text(sent.email, 'email');
  if (email.endsWith('.invalid')) throw new Refusal(400, 'WalletPass_MailRefused', `Nobody can be reached at ${email}`);
  const clientCardId = integer(sent.clientCardId, 'clientCardId');
  if (!tables.get('clientCards', clientCardId)) {
    throw new Refusal(404, 'ClientCard_NotFound', 'There is no such client card');
  }
  const passType = integer(sent.passType, 'passType');
  tables.put('mailedPasses', newId(), {
    clientCardId,
    email,
    languageCode: text(sent.languageCode, 'languageCode'),
    passType,
  });
  return true;
}

function removeBinding({ tables, params }: Call): true {
  const id = integer(params.id, 'id');
  if (!tables.get('passBindings', id)) throw new Refusal(404, 'PassBinding_NotFound', 'There is no such binding');
  tables.remove('passBindings', id);
  return true;
}

export const walletPassRoutes: Routes = {
  'POST WalletPasses/Send': sendPass,
  'GET ClientCards/:clientCardId/PassBindings': ({ tables, params }) =>
    tables
      .all('passBindings')
      .filter(({ clientCardId }) => clientCardId === integer(params.clientCardId, 'clientCardId')),
  'DELETE PassBindings/:id': removeBinding,
};
