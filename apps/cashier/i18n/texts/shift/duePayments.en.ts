export const texts = {
  'pg.due.cardTitle': 'Due now',
  'pg.due.other': 'Or for something else',
  'pg.due.lateTpl': '{n} {n:day|days} late',
  'pg.due.today': 'Today',
  'pg.due.allTpl': 'Show all ({n})',
  'pg.due.meant': 'Settles what is due',
  'pg.due.justPaidTpl': '{name} has just been paid at another till',
  'pg.due.paidElsewhere': '{amount} recorded, but {name} was already paid at another till',
  'pg.bill.leftTpl': '{amount} left',
  'pg.block.bill': 'Choose the bill first.',
};
