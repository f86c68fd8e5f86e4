import { TestBed } from '@angular/core/testing';
import { type Sandbox, Unreachable } from '@sandbox/sandbox';
import { Browser } from '@/platform/browser';
import { Global } from '@/providers/global';
import { courseBlock } from '@/records/learning/course';
import { openScreen } from '@/testing/open-screen';
import { componentsOf, outlineOf } from './course-detail/outline';

const catalogue = 'learning/api/courses/v1/courses/';
const counts = () => [...document.querySelectorAll('.number')].map((count) => count.textContent);

describe('courses', () => {
  it('counts the open courses of the pages that came, and asks again for one that failed', async () => {
    const { page, server } = await openScreen('ElearningPage', undefined, {
      prepare: (server) => {
        const answer = server.answerTo(catalogue);
        server.on(catalogue, (body, asked) => {
          if (asked.query.get('page') === '2') throw new Unreachable(500);
          return answer(body, asked);
        });
      },
    });
    await expect.poll(counts).toEqual(['2', '1', '0']);
    server.restore(catalogue);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.poll(counts).toEqual(['3', '2', '0']);
    expect(JSON.stringify(server.requests)).not.toMatch(/session/);
  });

  it('enrols once the profile is there, and leads to a unit', async () => {
    const { page, server } = await openScreen('ElearningPage');
    await page.getByText(/Safety First/).click();
    await expect.poll(() => server.requests.at(-1)?.operation).toBe('serviceapi/enrolledcourse');
    const release = server.hold('serviceSummary/readByprofile');
    await page.getByText('Fire Safety').click();
    await page.getByText('Enrollment').click();
    release();
    await page.getByText('Safety First (Yangon) - C103').click();
    for (const row of ['The basics', 'In practice', 'An example']) await page.getByText(row).click();
    await expect.element(page.getByText('Listen first.')).toBeVisible();
    expect(server.requests.at(-1)?.body).toMatchObject({
      t3: 'Ma_Aye_Chan_1003',
      t6: 'course-v1:Teak+C103+1',
      empsk: 1003,
      arr: [
        ['html', 'definition-text-1-2-2'],
        ['video', 'video-1-2-2'],
      ],
    });
  });

  it('lets nothing of a unit run in the app or take its place', async () => {
    const open = vi.fn();
    const data =
      '<script>1</script><b onclick="1">Hi</b><a href="https://a.example/">More</a><img src="/assets/a.png" srcset="/assets/b.png 2x">';
    const videos = ['javascript:alert(1)', `${location.origin}/index.html`, '/index.html', 'http://localhost:1/v'];
    const items = [
      { block_type: 'html', fields: { data } },
      ...videos.map((youtube_id_1_0) => ({ block_type: 'video', youtube_id_1_0 })),
    ];
    const { page } = await openScreen(
      'CourseDetailDataPage',
      { data: {}, title: 'Unit' },
      {
        prepare: (server) => server.on('serviceapi/coursedetail', () => items),
        providers: [{ provide: Browser, useValue: { open } }],
      },
    );
    await page.getByText('More').click();
    expect(open).toHaveBeenCalledWith('https://a.example/');
    const text = document.querySelector('app-site-html')!;
    expect(text.innerHTML).not.toMatch(/script|onclick|srcset/);
    expect(text.querySelector('img')!.src).toBe(new URL('/assets/a.png', TestBed.inject(Global).elearningAddress).href);
    expect([...document.querySelectorAll<HTMLIFrameElement>('iframe[sandbox]')].map(({ src }) => src)).toEqual([
      'about:blank',
      'about:blank',
      'about:blank',
      videos[3],
    ]);
  });

  it.each([
    ['<html>Please sign in</html>', /Can't connect/],
    [{ error: 'No key', msgDesc: 'This course has ended.' }, /has ended/],
    [null, /No data found/],
  ])('tells %j from a unit without contents', async (reply, words) => {
    const prepare = (server: Sandbox) => server.on('serviceapi/coursedetail', () => reply);
    const { page } = await openScreen('CourseDetailDataPage', { data: {}, title: 'Unit' }, { prepare });
    await expect.element(page.getByText(words).first()).toBeVisible();
    await expect.poll(() => page.getByText(/No data found/).elements().length).toBe(reply ? 0 : 1);
  });

  it('builds an outline from blocks that are missing or go in a circle', () => {
    const block = (block_type: string, block_id: string, ...children: string[]) =>
      courseBlock({
        block_type,
        block_id,
        fields: { display_name: block_id, children: children.map((id) => ['', id]) },
      });
    const [chapter] = outlineOf([block('video', 'a', 'a', 'gone'), block('course', 'root', 'a')]);
    expect(componentsOf(chapter.data[0].data[0])).toEqual([
      ['video', 'a'],
      ['', ''],
    ]);
  });
});
