/*
 * Russian texts for changes that failed to reach the back office. Deleting one is final, as
 * `confirmDelete` warns: it will not be sent any more.
 */
import type { FinishedTranslation } from '../key';

export const offline: FinishedTranslation['offline'] = {
  buttonTitle: 'Неудавшиеся изменения',
  title: 'Неудавшиеся изменения',
  editAction: 'Исправить изменение',
  noFailingActions: 'Неудавшихся изменений нет',
  confirmDelete: 'Удалить это изменение? Бэк-офис его уже не получит.',
  missingNetworkNotification: 'Для этого нужна связь',
};
