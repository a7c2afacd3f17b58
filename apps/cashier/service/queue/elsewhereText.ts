/*
 * Words the notice that a queue number has already been called at another till, with a name where
 * one is known.
 */
import { pad2, type QueueEntry } from '@meradin/domain/service/queue';
import type { Translate } from '../../i18n/translate';

/** "07 sudah dipanggil di kasir Rani" */
export function elsewhereText(
  { queue_no, called_device_name }: Pick<QueueEntry, 'queue_no' | 'called_device_name'>,
  t: Translate,
): string {
  const no = pad2(queue_no);
  // Only the first word is kept: "Rani Depan" gives "Rani". A null or empty name takes the nobody
  // text.
  const [name] = (called_device_name ?? '').split(' ');
  return name ? t('queue.elsewhereTpl', { no, name }) : t('queue.elsewhereNobodyTpl', { no });
}
