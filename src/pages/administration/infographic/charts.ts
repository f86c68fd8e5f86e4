import type { ChartSection } from '@/records/administration/config-list';
import type { ChartCopyKey } from '@/records/administration/dashboard';
import type { Reader } from '@/records/reader';
import { amounts, columns, counts, headCounts, hours, maxima, pipeline, type Shaped, yearlySalary } from './figures';

/** A chart that the dashboard can show. */
export interface DashboardChart {
  /** What the server's menu calls it. */
  title: string;
  /** What stands above it, where that is not its title. */
  heading?: string;
  /** The operation of "serviceEmployee" that has its rows; no server has any for a chart without one. */
  source?: { operation: string; callSite: number; reply: Reader<Shaped> };
  /** The switch of the tenant's configuration without which it does not show. */
  gate?: ChartSection;
  /** The filters that narrow it. A tenant of organisations has only the charts that its filter narrows. */
  byBranch?: true;
  byOrganisation?: true;
  /** What its request carries at a tenant of branches: the organisation filter at rest, or the tenant of the projects. */
  carries?: 'organisation' | 'projectTenant';
  /** Where its last rows are stored. */
  copy?: ChartCopyKey;
  /** What is said when it has no rows, in place of the usual words. */
  none?: string;
}

const overtime = { caption: 'OT Hours', inHours: true, dated: true };
const leaveCounts = columns(counts, { caption: 'Leave Count', max: 350 });
const otHours = columns(hours, overtime);
const maxOtHours = columns(maxima, overtime);
const salaries = columns(amounts, { caption: 'Salary', unlabelled: true, dated: true });

/** Every chart, in the order of the slides. */
export const charts: readonly DashboardChart[] = [
  {
    title: 'Total Employee',
    source: { operation: 'getAllEmpMnFPercent', callSite: 155, reply: headCounts },
    byBranch: true,
    byOrganisation: true,
    copy: 'chartDataMFList',
  },
  {
    title: 'Department',
    heading: 'Departments',
    source: { operation: 'getEmptotCountByDept', callSite: 137, reply: columns(counts, { caption: 'Staff Count' }) },
    byBranch: true,
    byOrganisation: true,
    copy: 'chartDataDepartmentList',
  },
  {
    title: 'Branches',
    source: {
      operation: 'getEmpCountByBranch',
      callSite: 141,
      reply: columns(counts, { caption: 'Staff Count', max: 500 }),
    },
    byOrganisation: true,
  },
  { title: 'Customers', gate: 'crmChart' },
  {
    title: 'Sales Pipeline',
    source: { operation: 'getSaleTotAmtByStage', callSite: 142, reply: pipeline },
    gate: 'crmChart',
    none: 'No Result Found!',
  },
  {
    title: 'Function',
    heading: 'Employee Count By Function',
    source: {
      operation: 'getEmptotCountByfunction',
      callSite: 393,
      reply: columns(counts, { caption: 'Employee Count' }),
    },
    byOrganisation: true,
    carries: 'organisation',
    copy: 'chartDataEmployeeCountList',
    none: 'No Result Found Employee Count Function!',
  },
  {
    title: 'Leave Taken',
    source: {
      operation: 'getEmpCountByLeaveType',
      callSite: 138,
      reply: columns(counts, { caption: 'Staff Count', dated: true }),
    },
    byOrganisation: true,
    copy: 'chartDataLeaveList',
  },
  {
    title: 'Leave Taken by Department',
    source: { operation: 'getLeaveCountByDepartment', callSite: 139, reply: leaveCounts },
    gate: 'leaveDepartmentChart',
  },
  {
    title: 'Leave Taken by Branch',
    source: { operation: 'getLeaveCountByBranch', callSite: 140, reply: leaveCounts },
    gate: 'branchChart',
  },
  {
    title: 'OT Hours by Department',
    source: { operation: 'getOTHoursByDept', callSite: 143, reply: otHours },
    byOrganisation: true,
    copy: 'chartDataOTHourList',
  },
  {
    title: 'OT Hours by Branch',
    source: { operation: 'getOTHoursByBranch', callSite: 147, reply: otHours },
    byOrganisation: true,
    copy: 'chartDataOTHourByBranchList',
  },
  {
    title: 'OT Hours by Cost Center',
    source: { operation: 'getOTHoursByCostCenter', callSite: 148, reply: otHours },
    gate: 'costCenterChart',
    copy: 'chartDataOTHourCostCenter',
  },
  {
    title: 'Max OT Hours of Employee by Department',
    source: { operation: 'getMaxOTtakenByDept', callSite: 149, reply: maxOtHours },
    gate: 'otDepartmentChart',
    copy: 'chartDataMaxOTHourByDepartment',
    none: 'No Result Found for Max OT Hours By Department!',
  },
  {
    title: 'Max OT Hours of Employee by Branch',
    source: { operation: 'getMaxOTtakenByBranch', callSite: 150, reply: maxOtHours },
    copy: 'chartDataMaxOTHourByBranch',
    none: 'No Result Found for Max OT Hours By Branch!',
  },
  {
    title: 'Max OT Hours of Employee by Cost Center',
    source: { operation: 'getMaxOTtakenByCostCenter', callSite: 151, reply: maxOtHours },
    gate: 'costCenterChart',
    copy: 'chartDataMaxOTHourByCostCenter',
    none: 'No Result Found for Max OT Hours By Cost Center!',
  },
  {
    title: 'Salary by Department',
    source: { operation: 'readPaySalaryByDepartment', callSite: 145, reply: salaries },
    byOrganisation: true,
  },
  {
    title: 'Salary by Branch',
    source: { operation: 'readPaySalaryByBranch', callSite: 146, reply: salaries },
    byOrganisation: true,
  },
  {
    title: 'Yearly Salary',
    source: { operation: 'readPaySalaryByYearly', callSite: 144, reply: yearlySalary },
    byOrganisation: true,
  },
  {
    title: 'Project Status',
    source: { operation: 'getPcCountByStatus', callSite: 152, reply: columns(counts, { caption: 'PC Count' }) },
    gate: 'crmChart',
    carries: 'projectTenant',
  },
];

/** The charts of the given titles, in their order. A title that is unknown here has none. */
export function chartsOf(titles: string[]): DashboardChart[] {
  return titles.flatMap((title) => charts.find((chart) => chart.title === title) ?? []);
}

/** What a dashboard shows whose menu lists no charts. */
export const fixedSet = chartsOf([
  'Total Employee',
  'Department',
  'Leave Taken',
  'Branches',
  'Customers',
  'Sales Pipeline',
  'OT Hours by Department',
  'Yearly Salary',
  'OT Hours by Branch',
  'Project Status',
]);
