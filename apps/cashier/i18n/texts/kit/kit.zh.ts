/*
 * Chinese wording for the shared loading notes, lists, step bar and save bar.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kit.id';

/**
 * The step bar puts {n} and {total} in separate phrases, so both are passed as bare numbers: 2 and
 * 4 give "第 2 步，共 4 步". Named slots let the order differ between languages.
 */
export const texts: SameKeys<typeof id> = {
  'load.offlineNone': '没有网络，这台设备上还没有保存这些数据。',
  'load.forbidden': '此账号还不能查看这些数据，请向老板申请权限。',
  'load.busy': '服务器正忙，请稍后再试。',
  'load.error': '数据没能加载。',
  'load.retry': '重试',
  'load.offlineTpl': '离线，数据截至 {time}',
  'load.offlineSaved': '离线，显示已保存的数据',
  'load.refreshFailedTpl': '没能更新，数据截至 {time}',
  'load.refreshFailed': '没能更新',
  'load.updating': '更新中',
  'load.slow': '有点慢，请稍等',
  'common.list.showMoreTpl': '再显示 {count} 条',
  'common.list.moved': '列表刚刚移动，请再点一次。',
  'stepBar.progressTpl': '第 {n} 步，共 {total} 步 · {step}',
  'draftBar.offline': '没有网络，恢复连接后再保存。',
  'draftBar.dirty': '尚未保存',
  'draftBar.clean': '已全部保存',
  'draftBar.reset': '放弃修改',
  'draftBar.save': '保存修改',
  'draftBar.saving': '保存中',
  'common.requiredField': '必填',
};
