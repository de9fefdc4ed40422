import type { ComponentProps } from 'react';
import { ChooseTableModal } from '@/features/tables/ChooseTableModal';

type TableChoiceProps = Omit<ComponentProps<typeof ChooseTableModal>, 'open' | 'isEditTable'>;

/** Where the guests move to. */
export const EditTableModal = (page: TableChoiceProps) => <ChooseTableModal {...page} open isEditTable />;

/** Where those of the next bill sit. */
export const NewInvoiceTableModal = (page: TableChoiceProps) => <ChooseTableModal {...page} open isEditTable={false} />;
