import { rowsIn } from '@/providers/lists/server-list';
import { okrItem, todoItem } from '@/records/performance/okr';

/** What the server wants with every question for items, which all come at once. */
const fixedFields = {
  pager: {
    current: 1,
    prev: 1,
    last: 1,
    next: 2,
    start: 1,
    end: 0,
    size: 0,
    totalcount: 1,
    t1: '',
    t2: '',
    t3: '',
    changestatus: 0,
  },
  search: [],
  searchVal: '',
  empId: '',
  password: '',
  tableName: null,
  n1: 0,
  fromsite: '',
  orgsyskey: 0,
  currentpage: 0,
  sort: null,
  type: '',
  callform: 0,
  id: '',
};

/** Asks for the user's items of a type and a status: those of some days, or all. */
export function itemsOf(type: string, n7: number, range = { fromdate: '', todate: '' }) {
  return {
    operation: 'serviceOKR/getOKRList',
    fields: { ...fixedFields, ...range, n7, mstatus: Number(type) },
    reply: rowsIn('datalist', okrItem),
  };
}

/** Asks for a user's to-do entries, by the numbers of the first and the last that are wanted. */
export function todosOf(n1: number, start: number, end: number) {
  return {
    operation: 'serviceDailyLog/getToDoList',
    fields: { n1, n2: 2, t4: 'All', start, end },
    reply: rowsIn('arr', todoItem),
  };
}
