export const texts = {
  'reports.term.a11yTpl': 'What is {name}?',
  'reports.term.hpp.name': 'Cost of goods (HPP)',
  'reports.term.hpp.body':
    'What the goods you sold cost you: the ingredients of a dish, or the purchase price of a product.',
  'reports.term.bon.name': 'Bill',
  'reports.term.bon.body': 'An order that is still open and unpaid. A bill is not a debt.',
  'reports.term.pb1.name': 'PB1',
  'reports.term.pb1.body':
    'The restaurant tax, usually 10%. Guests pay it, and you pass it on to the local government every month.',
  'reports.term.ppn.name': 'VAT (PPN)',
  'reports.term.ppn.body':
    'The value-added tax on goods and services. Buyers pay it, and you pass it on to the state. Food with PB1 has no VAT.',
  'reports.term.dpp.name': 'Tax base (DPP)',
  'reports.term.dpp.body':
    'The amount that the tax rate applies to: the price after discounts, without the tax.',
  'reports.term.grossProfit.name': 'Gross profit',
  'reports.term.grossProfit.body':
    'Net sales less what the goods cost. Wages, rent and other expenses aren’t taken off yet.',
  'reports.term.netIncome.name': 'Net profit',
  'reports.term.netIncome.body':
    'What is left after the cost of goods and all expenses. Costs that nobody wrote down aren’t taken off.',
  'reports.term.balanceSheet.name': 'Balance sheet',
  'reports.term.balanceSheet.body':
    'What the business owns on a day, and where it came from: debts or the owner’s money. Both sides are always equal.',
  'reports.term.trialBalance.name': 'Trial balance',
  'reports.term.trialBalance.body':
    'All accounts with their debits and credits. If both add up to the same, the books balance.',
  'reports.term.receivable.name': 'Receivables',
  'reports.term.receivable.body': 'Money that customers still have to pay you.',
  'reports.term.payable.name': 'Payables',
  'reports.term.payable.body': 'Money that you still have to pay, for example to suppliers.',
  'reports.term.z.name': 'Z report',
  'reports.term.z.body': 'The report of a closed shift. Its figures no longer change once it is printed.',
  'reports.term.x.name': 'X report',
  'reports.term.x.body': 'How the running shift stands. Its figures change until the shift is closed.',
  'reports.term.variance.name': 'Cash difference',
  'reports.term.variance.body': 'The cash counted in the drawer less what should have been there.',
  'reports.term.netSales.name': 'Net sales',
  'reports.term.netSales.body':
    'The value of the goods after discounts and refunds, without taxes and service.',
  'reports.term.totalReceived.name': 'Money received',
  'reports.term.totalReceived.body':
    'All money that came in, also for balances, deposits and old debts, less what was given back.',
  'reports.term.refund.name': 'Refund',
  'reports.term.refund.body': 'Money given back to a buyer after the sale was paid.',
  'reports.term.shrink.name': 'Shrinkage',
  'reports.term.shrink.body':
    'Goods that are gone without being sold: thrown away, broken, or missing in a count.',
  'reports.term.margin.name': 'Margin',
  'reports.term.margin.body':
    'The part of the price that is left after the cost. A margin of 60% leaves Rp 6.000 of Rp 10.000.',
  'reports.term.cashFlow.name': 'Cash flow',
  'reports.term.cashFlow.body':
    'The money that really came in and went out. A business can make a profit and still lack money while customers owe it.',
  'reports.term.ledger.name': 'General ledger',
  'reports.term.ledger.body': 'Every change of one account by date, with its balance.',
  'reports.term.equity.name': 'Equity',
  'reports.term.equity.body': 'The owner’s part: what the business owns less all that it owes.',
  'reports.term.rfm.name': 'Customer groups',
  'reports.term.rfm.body':
    'Customers grouped by when they last came, how often they come and how much they spend.',
  'reports.term.cohort.name': 'Cohort',
  'reports.term.cohort.body':
    'All customers who first bought in the same month. It shows how many came back in the months after.',
  'reports.term.discount.name': 'Discount',
  'reports.term.discount.body': 'What offers, cashiers and member prices took off.',
  'reports.term.utilisation.name': 'Use',
  'reports.term.utilisation.body': 'How long a unit was in use, compared with the hours the outlet was open.',
  'reports.term.owed.name': 'Customer balances',
  'reports.term.owed.body':
    'Money that customers have paid but not used yet. It is still theirs, so it counts as something you owe.',
};
