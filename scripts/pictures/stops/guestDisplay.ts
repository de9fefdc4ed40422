/*
 * Brings the till into the states a guest gets to see and pictures the guest's screen instead of
 * the till's. Each stop returns the page of that screen, which makes the walker in takePictures
 * take one picture of it and close it, so openDisplay runs anew each time. The till itself stays
 * as it was left: pause first confirms the dialog of the paid bill.
 */
import type { Page } from 'playwright-core';
import { lunchPoster } from '../../../backoffice/demo/advertisement';
import type { Area } from '../stops';
import type { Visitor } from '../visitor';

/** A browser keeps no files: the company's picture is laid into its place. */
const openDisplay = async (visitor: Visitor): Promise<Page> => {
  await visitor.page.evaluate((fileName) => globalThis.pictures.advertise(fileName), lunchPoster.fileName);
  const display = await visitor.openGuestDisplay();
  const picture = `data:image/svg+xml;base64,${lunchPoster.fileData}`;
  // The function runs inside the display's page and sees nothing of this scope, so the address
  // goes in as an argument. The locator waits for the image and needs it to be the only one.
  await display.locator('#app img').evaluate((place: HTMLImageElement, address) => {
    place.src = address;
  }, picture);
  return display;
};

/**
 * Waits for a text of the bill, so the picture isn't taken of a display that has yet to hear of
 * it. The text may stand there more than once, and without first() the wait would then throw.
 */
const showing = async (visitor: Visitor, text: string): Promise<Page> => {
  const display = await openDisplay(visitor);
  await display.getByText(text).first().waitFor();
  return display;
};

/** The guest's own screen, which speaks as the shop's papers do. */
export const guestDisplay: Area = {
  async begin(visitor) {
    visitor.printInLanguage();
    await visitor.beginWork();
  },
  stops: {
    advertisement: openDisplay,
    sale: async (visitor) => {
      await visitor.openBill('Espresso', 'Cola', 'House lager 0.5 l');
      await visitor.order('Grilled sirloin 200 g', 'Medium', 'Sweet potato fries on the side');
      return showing(visitor, 'Cola');
    },
    discount: async (visitor) => {
      await visitor.openFunction('Discounts', 'Espresso', 'Cola');
      await visitor.press('Staff 30 %');
      return showing(visitor, 'Cola');
    },
    partPaid: async (visitor) => {
      await visitor.openPayment('Cash', 'Espresso', 'Cola');
      await visitor.press('1', 'Confirm');
      return showing(visitor, 'Cola');
    },
    code: async (visitor) => {
      await visitor.openPayment('Phone', 'Espresso');
      await visitor.press('Confirm');
      await visitor.at('paymentLink').waitFor();
      return showing(visitor, 'Espresso');
    },
    paid: async (visitor) => {
      await visitor.openPayment('Cash', 'Espresso', 'Cola');
      await visitor.press('50 €', 'Confirm');
      await visitor.dialog.waitFor();
      return showing(visitor, 'Cola');
    },
    pause: async (visitor) => {
      await visitor.choose('Confirm');
      await visitor.open('Actions', 'POS pause');
      await visitor.at('pauseButton-1').click();
      await visitor.dialog.getByRole('button', { name: 'Continue' }).click();
      // The display is opened only when the till's state says paused.
      await visitor.until(() => globalThis.till.state().posPause.self.paused);
      return openDisplay(visitor);
    },
  },
};
