/** How the user wants to see tables and bills; kept until all data are loaded anew. */
export const setNewInvoiceViaPlan = (viaPlan: boolean) => ({ type: 'SET_NEW_INVOICE_VIA_PLAN', viaPlan }) as const;

export const setOpenInvoicesOnPlan = (openInvoicesOnPlan: boolean) =>
  ({ type: 'SET_OPEN_INVOICES_ON_PLAN', openInvoicesOnPlan }) as const;

export const setSelectedPlanId = (selectedFloorPlanId: number) =>
  ({ type: 'SET_SELECTED_PLAN', selectedFloorPlanId }) as const;
