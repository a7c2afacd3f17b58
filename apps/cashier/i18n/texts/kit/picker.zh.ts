import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './picker.id';

/**
 * Chinese wording for refused permissions; the storageDenied key speaks of photos, not storage.
 */
export const texts: SameKeys<typeof id> = {
  'picker.cameraDenied.title': '尚未允许使用相机',
  'picker.storageDenied.title': '尚未允许访问照片',
  'picker.openSettings': '打开设置',
};
