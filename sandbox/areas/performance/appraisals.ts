/*
 * Keeps appraisals in memory and answers the requests that list, open, save, rate and delete them.
 * There are two lists for each world, one per form, and the domain sent with a request chooses
 * between them. Both begin with invented reviews, and saving and deleting change the same arrays
 * in place, so later requests see the result. Templates supply the questions, whose keys link them
 * to the answers of an appraisal. In the flexible form the step statuses in the header are derived
 * from the answers, so they are worked out again after each save.
 */
import { subMonths } from 'date-fns';
import {
  appraisalData,
  type AppraisalData,
  appraisalHeader,
  type AppraisalHeader,
} from '../../../src/records/performance/appraisal.ts';
import { dayText } from '../../company/days.ts';
import { administrator, listed, type Person } from '../../company/people.ts';
import { type Answer, type Answers, nextKey, store, type World } from '../../company/world.ts';
import { scale, type Template, templates } from './templates.ts';

interface Appraisal {
  header: AppraisalHeader;
  /** By the keys of their questions. */
  answers: Map<number, AppraisalData>;
}

/** The fields of each approval step: its rating in an answer, and its status in the header. */
const stepFields = [
  { rating: 'n4', status: 'n4' },
  { rating: 'n5', status: 'n5' },
  { rating: 'n7', status: 'n6' },
] as const;

/**
 * The other status that approve writes is 1, for a step that still lacks a rating.
 */
const approved = 2;
/**
 * Case does not matter, and a missing domain counts as the fixed form.
 */
const isFlexible = (domain: unknown) => String(domain).toLowerCase() === 'harbour';
const templateOf = (key: unknown) => templates.find(({ syskey }) => syskey === Number(key));

const forms = store((world) => ({ fixed: history(world, false), flexible: history(world, true) }));

/** A tenant's appraisals, the newest first. */
export function appraisalsOf(world: World, domain: unknown): Appraisal[] {
  return forms(world)[isFlexible(domain) ? 'flexible' : 'fixed'];
}

/** Appraisals in the fixed form, and at `harbour` in the flexible one. */
export function appraisals(world: World): Answers {
  const { company } = world;
  const find = (domain: unknown, key: unknown) =>
    appraisalsOf(world, domain).find(({ header }) => header.syskey === Number(key));
  // With no appraisal, or no answer to this question yet, appraisalData is called with undefined,
  // so the question is still listed.
  const answerTo = (question: { syskey: number }, appraisal?: Appraisal) => ({
    questionData: question,
    appraisalData: appraisalData(appraisal?.answers.get(question.syskey)),
  });
  const offered = templates.map(({ syskey, t1, t2 }) => ({ syskey, t1, t2 }));

  // Serves both save requests. A key that is not in the list means a new appraisal, even if one
  // was sent.
  const save: Answer = ({ domain, appraisalHeaderData, arlData }) => {
    const header = appraisalHeader(appraisalHeaderData);
    const appraisee = company.person(header.n1);
    const template = templateOf(header.n3);
    if (!appraisee || !template) return { state: false, msgDesc: 'Please choose an employee and a template.' };
    const all = appraisalsOf(world, domain);
    const appraisal = find(domain, header.syskey) ?? { header, answers: new Map() };
    if (!all.includes(appraisal)) {
      // The new key must be set before the header is copied below, or the stored copy would carry
      // the one that was sent.
      header.syskey = nextKey(all.map(({ header }) => header));
      all.unshift(appraisal);
    }
    // The employee's own details are spread last, so they win over whatever the request says about
    // position, department and ID.
    appraisal.header = { ...header, ...about(appraisee) };
    // Answers are merged by question: one sent again replaces the old one, and those not sent
    // stay.
    for (const row of arlData as { n3: number }[]) appraisal.answers.set(row.n3, appraisalData(row));
    // This has to follow the answers, since it reads their ratings.
    if (isFlexible(domain)) approve(appraisal, template);
    return { state: true, msgDesc: 'Saved Successfully.' };
  };

  return {
    'serviceAppraisal/getAPARakFlag': ({ domain }) => isFlexible(domain),
    'serviceAppraisal/getAPAHeaderByTemplateNDate': ({ domain, n1, mstatus, pager }, { person }) => {
      // With mstatus 0 an administrator sees everybody's appraisals, and others also see those of
      // the people whose officer is n1. Any other mstatus leaves just n1's own.
      const withTeam = (key: number) => mstatus === 0 && (person?.admin || company.person(key)?.officer === n1);
      const rows = appraisalsOf(world, domain)
        .map(({ header }) => header)
        .filter((row) => row.n1 === Number(n1) || withTeam(row.n1));
      return { state: true, arlData: rows.slice(0, (pager as { size: number }).size), totalCount: rows.length };
    },
    'serviceAppraisal/deleteAppraisal1': ({ domain, syskey }) => {
      const all = appraisalsOf(world, domain);
      const appraisal = find(domain, syskey);
      if (!appraisal) return { state: false, msgDesc: 'The appraisal is gone already.' };
      all.splice(all.indexOf(appraisal), 1);
      return { state: true, msgDesc: 'Deleted Successfully.' };
    },

    'serviceAppraisal/getAppraisalTemplateHeaderList': () => ({ data: offered }),
    'serviceAppraisal/getAPATemplate': ({ domain, n1, n2 }) => ({
      flag: templateOf(n1)?.flag,
      apaTemplateArl: templateOf(n1)?.sections.map(({ sectionData, questions }) => ({
        sectionData,
        arlRating: scale,
        arlAppraisalQnA: questions.map(({ questionData }) => answerTo(questionData, find(domain, n2))),
      })),
    }),
    'serviceAppraisal/saveAppraisal': save,

    'serviceAppraisal/getAppraisalTemplateHeader': ({ n1 }) => ({
      data: company.person(n1)?.position === 'Trainee' ? [] : offered,
    }),
    'serviceAppraisal/getRankByTemplateSk': ({ n1 }) =>
      Object.fromEntries(templateOf(n1)?.steps.map((name, step) => [step + 1, name]) ?? []),
    'serviceAppraisal/getUpdatedAPATemplate': ({ domain, n1, n2 }, { person }) => {
      // An unknown template falls back to empty lists, so the reply has no steps and no sections
      // instead of failing.
      const { steps = [], sections = [] } = templateOf(n1) ?? {};
      const appraisal = find(domain, n2);
      const rated = (question: { syskey: number }) => ({ ...answerTo(question, appraisal), ratingList: scale });
      return {
        approvalStep: steps.length,
        currentUserStep: stepOf(world, person!, steps, appraisal?.header),
        apaTemplateData: sections.map(({ sectionData, questions }) => ({
          sectionData,
          appraisalQAndAList: questions.map(({ questionData, subQuestions }) => ({
            ...rated(questionData),
            subQuestionList: subQuestions.map(rated),
          })),
        })),
      };
    },
    'serviceAppraisal/saveUpdatedAppraisal': save,

    'serviceEmployee/getROofemployee': ({ n1 }) => ({
      dataList: company.people.filter(({ empSK }) => empSK === company.person(n1)?.officer).map(listed),
    }),
    'serviceEmployee/getEmployeeList': ({ start, end, searchval }) => {
      // An empty search text matches everybody, because every string includes it.
      const found = company.people.filter(({ userId, userName }) =>
        `${userId} ${userName}`.toLowerCase().includes(String(searchval).toLowerCase()),
      );
      const rows = found.slice(Number(start) - 1, Number(end));
      return {
        state: true,
        totalCount: found.length,
        dataList: rows.map((person) => ({ ...listed(person), key: person.empSK })),
      };
    },
  };
}

/**
 * Used for saved and invented appraisals alike, so both fill these header fields in the same way.
 */
function about({ userId, position, department }: Person) {
  return { t7: position, t8: department, t13: userId };
}

/** The step that somebody rates: of theirs, the first that is still open; 0 for none. */
function stepOf({ company }: World, rater: Person, steps: Template['steps'], header?: AppraisalHeader): number {
  // Whom a new appraisal is about is not told yet: an officer begins as officer.
  if (!header) return steps.indexOf(rater.ro ? 'Reporting Officer' : 'Self') + 1;
  const raters = {
    Self: header.n1,
    'Reporting Officer': company.person(header.n1)?.officer,
    'HR Manager': administrator,
  };
  // Somebody who holds two roles moves on to the second once the first is approved. In the annual
  // review with statuses 2 and 1, the officer gets 0 and the administrator gets 2. An open earlier
  // step does not hold back a later rater.
  return (
    steps.findIndex((role, step) => raters[role] === rater.empSK && header[stepFields[step].status] !== approved) + 1
  );
}

/** A step of the flexible form is approved once it has rated every question. */
function approve({ header, answers }: Appraisal, { steps }: Template): void {
  // Steps and stepFields are matched by position, so a template can have three steps at most. The
  // annual review has two, and therefore leaves n6 alone.
  header.n14 = steps.length;
  for (const { rating, status } of stepFields.slice(0, steps.length)) {
    // A single rating of 0 in the answers keeps the step at 1.
    header[status] = [...answers.values()].every((answer) => answer[rating] > 0) ? approved : 1;
  }
}

/** Two annual reviews for everybody: last year's is through, and this year's waits for its second rater. */
function history(world: World, flexible: boolean): Appraisal[] {
  const [template] = templates;
  const { company } = world;
  // The flexible form rates sub-questions in place of their parent. The annual review thus has the
  // keys 1000, 1010 and 1100 in the fixed form, and 1000, 1011, 1012 and 1100 in the flexible one.
  const questions = template.sections
    .flatMap(({ questions }) => questions)
    .flatMap(({ questionData, subQuestions }) => (flexible && subQuestions.length > 0 ? subQuestions : [questionData]));
  const monthsAgo = (months: number) => dayText(subMonths(world.now(), months));

  return [0, 1].flatMap((years) =>
    company.people.map((person, place): Appraisal => {
      // This year's keys start at 200 and last year's at 100, so they stay apart for up to 100
      // people. In the flexible form, approve later overwrites n4.
      const header = appraisalHeader({
        syskey: 200 - 100 * years + place,
        t1: template.t1,
        n3: template.syskey,
        n4: years + 1,
        t2: monthsAgo(12 * years + 1),
        t3: monthsAgo(12 * years + 13),
        t4: monthsAgo(12 * years + 1),
        n1: person.empSK,
        t5: person.userName,
        n2: person.officer,
        t6: company.person(person.officer)?.userName,
        ...about(person),
      });
      const answers = questions.map(({ syskey }, index) => {
        // Grades rotate through the three best ratings: the first person's first question gets key
        // 75, and 74 from the second rater.
        const grade = (shift: number) => scale[(place + index + shift) % 3].syskey;
        // For this year the value is false, and spreading false adds nothing, so the second rating
        // is left out.
        const second = years > 0 && { n5: grade(1), t5: 'Steady throughout the year.' };
        return [syskey, appraisalData({ t3: 'Met the targets that we agreed on.', n4: grade(0), ...second })] as const;
      });
      const appraisal = { header, answers: new Map(answers) };
      if (flexible) approve(appraisal, template);
      return appraisal;
    }),
  );
}
