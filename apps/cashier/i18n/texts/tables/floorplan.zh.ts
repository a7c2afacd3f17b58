/*
 * Chinese labels for floor plan fixtures, unplaced tables and the three views.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './floorplan.id';

/**
 * Both 入口 and 出口 are needed, because door and exit are separate fixture kinds.
 */
export const texts: SameKeys<typeof indonesian> = {
  'floorplan.unplaced': '未放入平面图',
  'floorplan.fixture.wall': '墙',
  'floorplan.fixture.pillar': '柱子',
  'floorplan.fixture.plant': '绿植',
  'floorplan.fixture.door': '入口',
  'floorplan.fixture.exit': '出口',
  'floorplan.fixture.counter': '收银台',
  'floorplan.fixture.kitchen': '厨房',
  'floorplan.fixture.label': '文字',
  'floorplan.fixture.stairs': '楼梯',
  'tables.view.kompak': '紧凑',
  'tables.view.lega': '宽松',
  'tables.view.peta': '平面图',
};
