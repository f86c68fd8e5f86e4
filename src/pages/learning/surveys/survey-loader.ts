import { computed, inject, type Signal } from '@angular/core';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { surveyQuestion, type SurveyRow, type SurveySubQuestion } from '@/records/learning/survey';
import { list, record } from '@/records/reader';

/** The keys of the chosen choices, by the key of their sub-question. */
export type Ticks = Partial<Record<number, number[]>>;

/** The reply that has a survey. */
export const surveyReply = record({ data: list(surveyQuestion) });

/** Loads a survey: the rows are its sub-questions, and `voted` is what the user has chosen before. */
export function surveyLoader(row: Signal<SurveyRow>) {
  const { empSK } = inject(Session).user()!;
  const questions = serverList(() => ({
    operation: 'serviceQuestion/getQueData',
    query: { key: row().syskey, ukey: empSK },
    reply: rowsOf(surveyReply, ({ data }) => data.at(0)?.subquestionList ?? []),
  }));
  return {
    ...questions,
    record: computed(() => questions.says()?.data.at(0)),
    voted: computed(() => ticksOf(empSK, questions.rows())),
  };
}

/** What an employee has chosen. */
export function ticksOf(empSK: number, questions: SurveySubQuestion[]): Ticks {
  const isTheirs = ({ vote }: SurveySubQuestion['subchoiceList'][number]) =>
    vote.some(({ syskey }) => syskey === empSK);
  return Object.fromEntries(
    questions.map(({ syskey, subchoiceList }) => [
      syskey,
      subchoiceList.filter(isTheirs).map((choice) => choice.syskey),
    ]),
  );
}
