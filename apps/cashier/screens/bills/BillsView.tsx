import './payBills';

export { CoursesView as BillsView } from '../../courses/CoursesView';
