import { addMonths, endOfMonth, startOfMonth, subMonths } from 'date-fns';
import { timeKinds } from '../../../src/records/requests/overtime.ts';
import { dayText } from '../../company/days.ts';
import { branches, organisations } from '../../company/organisations.ts';
import { payOf } from '../../company/pay.ts';
import type { Person } from '../../company/people.ts';
import { daysIn, leaveRequests, leaveTypes } from '../../company/requests/leave.ts';
import { overtimeRequests } from '../../company/requests/overtime.ts';
import { destinations } from '../../company/requests/travel.ts';
import type { Answer, Answers, Body, World } from '../../company/world.ts';

/** The tenant that is divided into organisations; the others have branches. */
const ofOrganisations = 'harbour';

/** The name of the group that somebody counts in. */
type Grouping = (person: Person) => string;
/** The fields of a group's row beside its name; nothing for a group without a row. */
type Measure = (group: Person[]) => object | undefined;

const branchOf = (person: Person) => branches.find(({ syskey }) => syskey === person.branch)!;
const isManager = ({ position }: Person) => position.includes('Manager');
const isInTrade = ({ department }: Person) => ['Sales', 'Retail'].includes(department);

const byDepartment: Grouping = ({ department }) => department;
const byBranch: Grouping = (person) => branchOf(person).name;
const byCostCenter: Grouping = (person) => (isInTrade(person) ? 'Trade' : 'Services');
const byFunction: Grouping = (person) => (isManager(person) ? 'Management' : isInTrade(person) ? 'Selling' : 'Support');
const bySex: Grouping = ({ userName }) => (/^(Daw |Ma |Nang |မ)/.test(userName) ? 'Female' : 'Male');

/** The pipeline in thousands of kyats, and the projects: no other area has them. */
const pipeline = {
  Wholesale: { Lead: 42_000, Proposal: 28_500, Won: 19_750 },
  Retail: { Lead: 18_000, Won: 23_400 },
  Export: { Lead: 31_000, Proposal: 12_250, Won: 8_000 },
};
const projects = { Planned: 4, 'In Progress': 7, 'On Hold': 2, Completed: 11 };

/** The management charts, counted from the company's people and their approved requests. */
export function dashboard(world: World): Answers {
  const period = () => ({
    t5: dayText(startOfMonth(subMonths(world.now(), 3))),
    t6: dayText(endOfMonth(addMonths(world.now(), 1))),
  });
  const isCounted = ({ t1, n5 }: { t1: string; n5: number }) =>
    [2, 4].includes(n5) && period().t5 <= t1 && t1 <= period().t6;
  const leaveOf = ({ empSK }: Person) => leaveRequests(world).filter((row) => row.empSK === empSK && isCounted(row));
  const overtimeOf = ({ empSK }: Person) =>
    sum(
      overtimeRequests(world).filter(
        (row) => row.parentId === empSK && row.typeSK === timeKinds.overtime && isCounted(row),
      ),
      ({ approvedHrs, t7 }) => Number(approvedHrs || t7),
    );

  const heads: Measure = (group) => ({ n1: group.length });
  const leaveDays: Measure = (group) => ({ n1: daysIn(group.flatMap(leaveOf)) });
  const overtime: Measure = (group) => {
    const worked = group.filter(overtimeOf);
    return worked[0] && { t3: sum(worked, overtimeOf).toFixed(2), t4: String(worked.length), ...period() };
  };
  const mostOvertime: Measure = (group) => {
    const most = Math.max(...group.map(overtimeOf));
    const empNameArl = group.filter((person) => overtimeOf(person) === most).map(({ userName }) => userName);
    return most > 0 ? { t3: most.toFixed(2), empNameArl, ...period() } : undefined;
  };
  const lastMonthsPay: Measure = (group) => {
    const month = subMonths(world.now(), 1);
    return { t3: paidTo(group, month), t5: dayText(startOfMonth(month)), t6: dayText(endOfMonth(month)) };
  };

  const chart =
    (rows: (people: Person[]) => object[]): Answer =>
    (body) => ({ state: true, datalist: rows(covered(world, body)) });
  const grouped = (grouping: Grouping, measure: Measure) =>
    chart((people) =>
      groups(people, grouping).flatMap(([t2, group]) => {
        const fields = measure(group);
        return fields ? { t2, ...fields } : [];
      }),
    );

  return {
    'serviceEmployee/getemployeeInfo': ({ domain }, { person }) => ({
      state: String(domain).toLowerCase() === ofOrganisations,
      allorgAdmin: !!person?.admin,
      orglist: { datalist: organisations.map(unit) },
    }),
    'serviceEmployee/getsubdivlist': ({ orgSK }, { person }) => {
      const own = branches.filter(({ organisation }) => organisation === Number(orgSK ?? person?.organisation));
      return { state: true, datalist: own.map(unit) };
    },

    'serviceEmployee/getAllEmpMnFPercent': chart((people) =>
      groups(people, bySex).map(([t3, { length }]) => ({
        t3,
        n1: length,
        t1: ((100 * length) / people.length).toFixed(2),
      })),
    ),
    'serviceEmployee/getEmptotCountByDept': grouped(byDepartment, heads),
    'serviceEmployee/getEmptotCountByfunction': grouped(byFunction, heads),
    'serviceEmployee/getEmpCountByBranch': grouped(byBranch, heads),

    'serviceEmployee/getEmpCountByLeaveType': chart((people) =>
      leaveTypes.flatMap(({ syskey, caption }) => {
        const n1 = people.filter((person) => leaveOf(person).some(({ typeSK }) => typeSK === syskey)).length;
        return n1 > 0 ? { t2: caption, n1, ...period() } : [];
      }),
    ),
    'serviceEmployee/getLeaveCountByDepartment': grouped(byDepartment, leaveDays),
    'serviceEmployee/getLeaveCountByBranch': grouped(byBranch, leaveDays),

    'serviceEmployee/getOTHoursByDept': grouped(byDepartment, overtime),
    'serviceEmployee/getOTHoursByBranch': grouped(byBranch, overtime),
    'serviceEmployee/getOTHoursByCostCenter': grouped(byCostCenter, overtime),
    'serviceEmployee/getMaxOTtakenByDept': grouped(byDepartment, mostOvertime),
    'serviceEmployee/getMaxOTtakenByBranch': grouped(byBranch, mostOvertime),
    'serviceEmployee/getMaxOTtakenByCostCenter': grouped(byCostCenter, mostOvertime),

    'serviceEmployee/readPaySalaryByDepartment': grouped(byDepartment, lastMonthsPay),
    'serviceEmployee/readPaySalaryByBranch': grouped(byBranch, lastMonthsPay),
    'serviceEmployee/readPaySalaryByYearly': chart((people) =>
      Array.from({ length: 12 }, (_, place) => subMonths(world.now(), 12 - place)).map((month) => ({
        t2: String(month.getMonth() + 1),
        t3: paidTo(people, month),
      })),
    ),

    'serviceEmployee/getSaleTotAmtByStage': () =>
      Object.entries(pipeline).map(([t1, stages]) => ({
        t1,
        datalist: Object.entries(stages).map(([t2, amount]) => ({ t2, t1: String(1000 * amount), ...period() })),
      })),
    'serviceEmployee/getPcCountByStatus': chart(() => Object.entries(projects).map(([t2, n1]) => ({ t2, n1 }))),
  };
}

/** The people that a request's filter leaves. A sub-division is a branch; the branch filter picks a town. */
function covered({ company }: World, { orgSK, subdivSK, branchsyskey }: Body): Person[] {
  const town = destinations.find(({ syskey }) => syskey === Number(branchsyskey))?.t2;
  return company.people.filter(
    (person) =>
      (!orgSK || person.organisation === Number(orgSK)) &&
      (!subdivSK || person.branch === Number(subdivSK)) &&
      (!town || branchOf(person).town === town),
  );
}

/** The net pay of people's payslips of a month. */
function paidTo(people: Person[], month: Date): string {
  return sum(people, (person) => payOf(person, month).net).toFixed(2);
}

function groups(people: Person[], grouping: Grouping): [string, Person[]][] {
  return [...new Set(people.map(grouping))].map((name) => [name, people.filter((person) => grouping(person) === name)]);
}

function sum<T>(things: T[], valueOf: (thing: T) => number): number {
  return things.reduce((total, thing) => total + valueOf(thing), 0);
}

function unit({ syskey, name }: { syskey: number; name: string }) {
  return { syskey, t2: name };
}
