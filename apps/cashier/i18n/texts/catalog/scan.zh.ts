/*
 * Chinese wording for the barcode scanner and its camera problems.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './scan.id';

/**
 * failed suggests closing other apps and retrying, whereas unsupported leaves only typing the
 * code.
 */
export const texts: SameKeys<typeof id> = {
  'scan.title': '扫描条码',
  'scan.aim': '将相机对准条码',
  'scan.torchOn': '打开手电筒',
  'scan.torchOff': '关闭手电筒',
  'scan.minusOne': '减一',
  'scan.asking': '请允许使用相机来扫描',
  'scan.denied': '尚未允许使用相机。',
  'scan.allow': '允许使用相机',
  'scan.blocked': '相机已被禁用，请在设备设置中允许。',
  'scan.failed': '相机无法启动。请关闭其他正在使用相机的应用，然后重试。',
  'scan.unsupported': '这里无法使用相机，请手动输入条码。',
};
