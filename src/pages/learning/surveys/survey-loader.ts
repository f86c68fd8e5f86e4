import { computed, inject, type Signal } from '@angular/core';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { surveyQuestion, type SurveyRow } from '@/records/learning/survey';
import { list, record } from '@/records/reader';

/** The keys of the chosen choices, by the key of their sub-question. */
export type Ticks = Partial<Record<number, number[]>>;

/** Loads a survey: the rows are its sub-questions, and `voted` is what the user has chosen before. */
export function surveyLoader(row: Signal<SurveyRow>) {
  const { empSK } = inject(Session).user()!;
  const questions = serverList(() => ({
    operation: 'serviceQuestion/getQueData',
    query: { key: row().syskey, ukey: empSK },
    reply: rowsOf(record({ data: list(surveyQuestion) }), ({ data }) => data.at(0)?.subquestionList ?? []),
  }));
  return {
    ...questions,
    record: computed(() => questions.says()?.data.at(0)),
    voted: computed((): Ticks =>
      Object.fromEntries(
        questions
          .rows()
          .map(({ syskey, subchoiceList }) => [
            syskey,
            subchoiceList
              .filter(({ vote }) => vote.some((voter) => voter.syskey === empSK))
              .map((choice) => choice.syskey),
          ]),
      ),
    ),
  };
}
