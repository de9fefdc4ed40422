/*
 * Gathers the Finnish texts into one dictionary under labels, the shape from which a key such as
 * labels.button.yes is built. The groups come from modules of their own, typed by
 * FinishedTranslation so that a missing text is reported in the module it belongs to, and the
 * whole is checked once more here against FinishedDictionary. A new English group therefore needs
 * a Finnish module, an import and an entry in labels; without the entry, the type check fails even
 * if the module exists.
 */
import type { FinishedDictionary } from '../key';
import { appUpdate } from './appUpdate';
import { auth } from './auth';
import { button } from './button';
import { camera } from './camera';
import { cashPayment } from './cashPayment';
import { chooseTable } from './chooseTable';
import { clientPayment } from './clientPayment';
import { clients } from './clients';
import { config } from './config';
import { countries } from './countries';
import { creditInvoice } from './creditInvoice';
import { crmHistory } from './crmHistory';
import { dataUpdate } from './dataUpdate';
import { desktop } from './desktop';
import { deviceActivation } from './deviceActivation';
import { discounts } from './discounts';
import { estVatChange } from './estVatChange';
import { everyPay } from './everyPay';
import { fakeEmv } from './fakeEmv';
import { feedbackSurvey } from './feedbackSurvey';
import { general } from './general';
import { giftCards } from './giftCards';
import { gifto } from './gifto';
import { hardware } from './hardware';
import { help } from './help';
import { hotellinx } from './hotellinx';
import { hotelPay } from './hotelPay';
import { info } from './info';
import { invoice } from './invoice';
import { invoiceRow } from './invoiceRow';
import { kds } from './kds';
import { manualPriceClass } from './manualPriceClass';
import { mealCourseOut } from './mealCourseOut';
import { messages } from './messages';
import { mews } from './mews';
import { modifiers } from './modifiers';
import { numbered } from './numbered';
import { offline } from './offline';
import { openInvoices } from './openInvoices';
import { opera } from './opera';
import { orderInvoice } from './orderInvoice';
import { orders } from './orders';
import { payment } from './payment';
import { paymentCancellation } from './paymentCancellation';
import { permissions } from './permissions';
import { posActions } from './posActions';
import { posPause } from './posPause';
import { productDetails } from './productDetails';
import { productMissingInfoModal } from './productMissingInfoModal';
import { productQuantityLimits } from './productQuantityLimits';
import { productSearch } from './productSearch';
import { productSides } from './productSides';
import { qds } from './qds';
import { receipts } from './receipts';
import { register } from './register';
import { salesPerson } from './salesPerson';
import { scale } from './scale';
import { serviceCards } from './serviceCards';
import { settings } from './settings';
import { shifts } from './shifts';
import { snackBar } from './snackBar';
import { splitInvoice } from './splitInvoice';
import { statistics } from './statistics';
import { storeState } from './storeState';
import { terminalPayment } from './terminalPayment';
import { themes } from './themes';
import { toasterMessages } from './toasterMessages';
import { transaction } from './transaction';
import { user } from './user';
import { voicecom } from './voicecom';
import { voiding } from './voiding';
import { voucher } from './voucher';
import { waiter } from './waiter';
import { webOrders } from './webOrders';
import { writeOff } from './writeOff';
import { zatca } from './zatca';

/**
 * general is spread and not nested because its texts stand in no group: they sit directly under
 * labels, whereas yes of button is found at labels.button.yes. The spread comes first, so if
 * general held a name that is also a group's, the group would win. The order of the groups after
 * it doesn't affect lookups by key. The annotation checks that strings are present, not what they
 * say: a placeholder misspelt in Finnish, such as %{rom} for %{room}, still compiles, so compare
 * placeholders with the English text by hand.
 */
export const fi: FinishedDictionary = {
  labels: {
    ...general,
    desktop,
    numbered,
    auth,
    register,
    deviceActivation,
    info,
    user,
    config,
    waiter,
    themes,
    settings,
    help,
    snackBar,
    messages,
    toasterMessages,
    button,
    offline,
    dataUpdate,
    permissions,
    camera,
    appUpdate,
    feedbackSurvey,
    estVatChange,
    posActions,
    manualPriceClass,
    chooseTable,
    openInvoices,
    invoice,
    invoiceRow,
    statistics,
    salesPerson,
    splitInvoice,
    productSides,
    modifiers,
    productMissingInfoModal,
    productDetails,
    productSearch,
    productQuantityLimits,
    discounts,
    payment,
    cashPayment,
    fakeEmv,
    clientPayment,
    terminalPayment,
    transaction,
    paymentCancellation,
    creditInvoice,
    voiding,
    receipts,
    mews,
    opera,
    hotelPay,
    hotellinx,
    voicecom,
    everyPay,
    gifto,
    giftCards,
    voucher,
    serviceCards,
    clients,
    crmHistory,
    hardware,
    scale,
    webOrders,
    orders,
    orderInvoice,
    kds,
    qds,
    mealCourseOut,
    shifts,
    posPause,
    writeOff,
    storeState,
    zatca,
    countries,
  },
};
