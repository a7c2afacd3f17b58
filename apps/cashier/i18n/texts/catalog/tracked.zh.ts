/*
 * Chinese wording for tracking by serial number or batch.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './tracked.id';

/**
 * batchesHint promises 先到期的先售出.
 */
export const texts: SameKeys<typeof id> = {
  'tracked.serials': '每件都有序列号',
  'tracked.serialsHint': '收货时录入，销售时选择。',
  'tracked.batches': '分批次并有到期日',
  'tracked.batchesHint': '先到期的先售出。',
};
