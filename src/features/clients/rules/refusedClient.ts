/** A client couldn't join a bill, and the user knows why: whoever catches it says nothing more. */
export class RefusedClient extends Error {
  override name = 'RefusedClient';
}
