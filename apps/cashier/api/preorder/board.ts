import { createGoodsBoard } from '../titipan/goodsBoard';

/** What customers have ordered. */
export const preorderBoard = createGoodsBoard('preorder', 'preorder-board');
