import type { Answers, World } from '../company/world.ts';

/** The tenant's file store, which begins with everybody's photo; it serves for their times of today too. */
export function files({ company, files }: World): Answers {
  for (const { t2, userName } of company.people) {
    for (const form of ['employee', 'timein']) files.set(`${form}/${t2}`, () => portrait(userName));
  }
  return {
    'file/downloadFile': ({ data }, { query }) => ({
      state: true,
      data: (data as { url: string }[]).map(({ url }) => ({ url: files.address(`${query.get('formname')}/${url}`) })),
    }),
    'file/fileuploadMobile': ({ file }, { query }) => {
      const path = `${query.get('formname')}/${query.get('fn')}`;
      files.set(path, file as File);
      return { state: true, filePath: files.address(path) };
    },
  };
}

/** A picture of a person who has none: the first letter of their name. */
function portrait(name: string): Blob {
  const colour = `hsl(${(name.length * 47) % 360} 45% 45%)`;
  const letter = name.replace(/^(Daw|Ko|Ma|U) /, '')[0];
  return new Blob(
    [
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="${colour}"/>`,
      `<text x="50" y="68" font-family="sans-serif" font-size="52" text-anchor="middle" fill="white">${letter}</text></svg>`,
    ],
    { type: 'image/svg+xml' },
  );
}
