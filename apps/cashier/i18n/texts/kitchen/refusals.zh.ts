/*
 * Explains in Chinese why a station or kitchen state change was refused.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The limit of 40 is written out here too, so change it in each language.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.invalidKitchenTransition': '其他设备已更改该订单状态。',
  'error.code.stationExists': '已经有“{name}”这个工位了。',
  'error.code.stationNameRequired': '请先填写工位名称。',
  'error.code.stationNameTooLong': '工位名称最多 40 个字。',
  'error.code.stationNotFound': '这个工位已不存在，请刷新后重试。',
};
