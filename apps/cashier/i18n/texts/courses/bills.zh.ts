/*
 * Chinese wording for monthly course bills, from reminders and late fees to months off and new
 * enrolments. childHint tells the reader to leave the name empty when the payer takes part.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './bills.id';

/**
 * Slots move to suit the word order: remindedAtTpl and dueTpl put the time or date first. fullTpl
 * keeps {live} for those enrolled and {capacity} for the places; swapping them would turn the
 * warning round. enrolAnyway lets the enrolment go on in spite of it.
 */
export const texts: SameKeys<typeof id> = {
  'tagihan.unpaid': '未付',
  'tagihan.remindAllTpl': '提醒{n}个家庭',
  'tagihan.remindedTpl': '已通过WhatsApp提醒{n}个家庭。',
  'tagihan.noPhone': '没有可提醒的手机号。',
  'tagihan.filter.all': '全部',
  'tagihan.filter.late': '逾期',
  'tagihan.filter.week': '本周',
  'tagihan.none': '还没有课程学员。',
  'tagihan.lateTpl': '逾期{n}天',
  'tagihan.settled': '已结清',

  'tagihan.remindedAtTpl': '{time}已提醒',
  'tagihan.seeTwice': '打开账单退款',
  'tagihan.twiceTpl': '{name}：{month}重复付款。请在交易中退还其中一笔。',
  'tagihan.withFeeTpl': '{price}，滞纳金{fee}',
  'tagihan.dueTpl': '{date}到期',
  'tagihan.paid': '已付',
  'tagihan.remind': '提醒',
  'tagihan.pay': '付款',
  'tagihan.feeTpl': '滞纳金，{month}',

  'tagihan.change': '休假或停课',
  'tagihan.skip': '休假月份',
  'tagihan.skipHint': '所选月份不收费。',
  'tagihan.stopTpl': '从{month}起停课',
  'tagihan.goOn': '继续上课',

  'tagihan.enrol': '新学员',
  'tagihan.whoPays': '谁付款？',
  'tagihan.noCourses': '请先在服务中创建按月付款的课程。',
  'tagihan.child': '学员姓名',
  'tagihan.childHint': '付款人本人参加则留空。',
  'tagihan.course': '课程',
  'tagihan.from': '开始月份',
  'tagihan.group': '上课时间',
  'tagihan.group.all': '全部课时',
  'tagihan.registration': '报名费',
  'tagihan.enrolAndPay': '报名并付款',
  'tagihan.enrolOnly': '报名，稍后付款',
  'tagihan.fullTpl': '已有{live}人，名额{capacity}个。',
  'tagihan.enrolAnyway': '仍然报名',

  'tagihan.for.title': '这是谁的学费？',
  'tagihan.for.later': '稍后',
  'tagihan.for.rowTpl': '{name}，{month}',
  'tagihan.for.none': '此课程还没有学员，请先在账单中报名。',

  'error.code.notACourse': '这不是按月付款的课程。',
  'error.code.sppMonthPaid': '该月已付款。',
};
