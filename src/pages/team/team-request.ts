import { pageSize, type TeamMode } from '@/pages/team/team-mode';

/** What narrows and orders a team. */
export interface TeamFilters {
  /** The text that was searched for. */
  search: string;
  /** How many members there were before the search, if that is known. */
  among: number;
  /** Only those who report directly. */
  directRO: boolean;
  checkIn: 'All' | 'On' | 'Off';
  /** The key of a type of places; 0 for all. */
  locatinTypeSK: number;
  /** 0 by ID, 1 by name. */
  sortingSK: number;
  /** True once the user has used one of the choice lists: the server is then asked by its filtering operations. */
  isChosen: boolean;
}

export const noFilters: TeamFilters = {
  search: '',
  among: 0,
  directRO: true,
  checkIn: 'All',
  locatinTypeSK: 0,
  sortingSK: 1,
  isChosen: false,
};

/** Whether the filters leave the team as it first shows. */
export function isWhole({ search, directRO, locatinTypeSK, isChosen }: TeamFilters): boolean {
  return !search && directRO && locatinTypeSK === noFilters.locatinTypeSK && !isChosen;
}

export interface TeamQuestion extends TeamFilters {
  mode: TeamMode;
  /** The key of whose team it is, unless it is the user's. */
  t1?: number;
  /** From 0. */
  page: number;
}

/** The request that answers a question. */
export function teamRequest(question: TeamQuestion) {
  const { mode, t1, page, search, among, directRO, checkIn, locatinTypeSK, sortingSK, isChosen } = question;
  const isAdmin = mode === 'admin';
  const size = pageSize(mode);
  const operations = {
    All: isAdmin ? 'getALLEmpDetailList1' : 'orgchart1',
    On: 'getTimeInListByRo1',
    Off: 'getAbsentByRo1',
  };
  // A search has no pages: its one answer must have room for everybody.
  const rows = search ? { empId: search, size: among || size } : { start: page * size, size };
  const people = isAdmin
    ? { sortingSK, ...(isChosen && { locatinTypeSK, all: true }) }
    : { locatinTypeSK, directRO, t1 };
  return {
    operation: `serviceAttendance/${operations[checkIn]}`,
    fields: { ...people, ...rows },
    callSite: isChosen ? 357 : isAdmin ? 359 : 360,
    quietOffline: isChosen || isAdmin,
  };
}
