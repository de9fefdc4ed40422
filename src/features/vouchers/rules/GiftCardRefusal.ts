/** Says in the user's language why a gift card can't be used; the text is the back office's own. */
export class GiftCardRefusal extends Error {
  override name = 'GiftCardRefusal';
}
