/*
 * Chinese wording for moving or removing one player and for settling which start counts.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPlayer.id';

/**
 * Bill and tickets move with the player, but a separate bill stops the clock; moveSub must keep
 * saying both.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.player.move': '换台',
  'rental.player.void': '取消',
  'rental.player.voidTpl': '取消 {name}',
  'rental.player.voidSub': '如果客人在票到时就离开了，可用“新玩家”重新售票。',
  'rental.player.moveTpl': '{name} 换台',
  'rental.player.moveSub': '账单和票随玩家一起转移。改为单独账单后，计时停止。其他人继续玩。',
  'rental.player.ownBill': '单独账单，不占桌',
  'rental.player.toPlay': '去哪里玩',
  'rental.player.toSit': '去哪里坐',
  'rental.player.nowhere': '还没有其他按人计费的台位。',
  'rental.player.movedTpl': '{name} 已转到 {to}',
  'rental.double.keepTpl': '保留 {time} 的开始',
  'rental.double.keepNone': '请选择正确的开始',
};
