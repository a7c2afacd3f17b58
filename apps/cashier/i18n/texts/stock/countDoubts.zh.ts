/*
 * Chinese warnings that unsent sales or missed scans may explain a stock difference.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './countDoubts.id';

/**
 * {n} needs no plural forms: the measure words 笔 and 台 suit 1 as well as 5.
 */
export const texts: SameKeys<typeof id> = {
  'unsynced.this': '本设备',
  'unsynced.ofTpl': '{name} 的设备',
  'unsynced.other': '一台设备',
  'unsynced.pendingTpl': '{who}还有 {n} 笔销售未发送，差异可能会减少。',
  'unsynced.silentTpl': '{who}自 {time} 起断开连接，其销售可能尚未计入。',
  'unsynced.savedTpl': '还有 {n} 台设备的销售未计入。',
  'count.scannedShortTpl': '{names} 仅通过扫码盘点，且少于记录，可能有遗漏：点按重新盘点。',
};
