import type { Answers, Body, World } from '../../company/world.ts';

const methods = ['Direct', 'Indirect'].map((t2, place) => ({ syskey: 61 + place, t2 }));

/** Who reports to whom. An assignment changes the person, so that teams and approvals follow. */
export function officers({ company }: World): Answers {
  const under = (key: unknown) =>
    company.people.filter(({ empSK, officer }) => officer === Number(key) && empSK !== officer);
  return {
    'serviceShift/searchRO': () => ({
      state: true,
      dataList: company.people
        .filter(({ ro }) => ro)
        .map(({ empSK, userId, userName }) => ({ parentid: empSK, roID: userId, roName: userName })),
    }),
    'serviceLogin/readUnderRo': ({ n1 }) => ({
      state: true,
      empdata: under(n1).map(({ userId, userName }) => ({ empID: userId, empName: userName })),
    }),
    'serviceLogin/readAllEmp': () => ({
      state: true,
      dataList: company.people.map(({ empSK, userId, userName, position }) => ({
        empsyskey: empSK,
        t1: userId,
        t2: userName,
        position,
      })),
    }),
    'serviceLogin/getReportingMethodList': () => ({ state: true, data: methods }),
    'serviceEmployee/saveRO': ({ pROList }) => {
      const [{ parentid, empSK }] = pROList as Body[];
      const [officer, member] = [company.person(parentid), company.person(empSK)];
      if (!officer || !member) return { state: false, msgDesc: 'There is no such employee.' };
      for (let above = officer; ; above = company.person(above.officer)!) {
        if (above === member) return { state: false, msgDesc: 'Nobody can report to themselves or to their own team.' };
        if (above.officer === above.empSK) break;
      }
      member.officer = officer.empSK;
      for (const person of company.people) person.ro = under(person.empSK).length > 0;
      return { state: true, msgDesc: 'Saved successfully.' };
    },
  };
}
