/*
 * Plays both the course site and the tenant's service that enrols people there. One fixed list of
 * courses feeds the catalogue pages, the detail answers and the pictures, while enrolments are
 * kept apart in a set of texts that join an employee's key to a course's. `courseAnswers` starts
 * with the fixed paths and then adds two for each course. Every course has the same content, built
 * by `blocks`.
 */
import { addDays, format } from 'date-fns';
import type { CourseBlock, CourseEnrolment, SiteCourse } from '../../../src/records/learning/course.ts';
import { employee } from '../../company/people.ts';
import { type Answers, store, type World } from '../../company/world.ts';
import { landscape } from './samples.ts';

/**
 * This path alone answers the list; with a course's key after it, that course.
 */
const catalogue = 'learning/api/courses/v1/courses/';
/**
 * The six courses make two pages, of four and two.
 */
const pageSize = 4;

/** `endsIn` counts the days that enrolment still runs; without it, it does not end. */
export const courses = [
  { org: 'Teak Academy', name: 'Selling with Confidence' },
  { org: 'Teak Academy', name: 'Spreadsheets for Everybody', endsIn: 0 },
  { org: 'Safety First (Yangon)', name: 'Fire Safety', endsIn: 30 },
  { org: 'Language House', name: 'Business English', endsIn: -1 },
  { org: 'Teak Academy', name: 'ခေါင်းဆောင်မှု အခြေခံ', endsIn: 14 },
  { org: 'Safety First (Yangon)', name: 'Lifting and Carrying' },
].map((course, place) => ({ ...course, place, number: `C${101 + place}`, id: `course-v1:Teak+C${101 + place}+1` }));
/**
 * Taken from the list itself, so a new field there is known here. `endsIn` is optional because
 * some courses have none.
 */
type Course = (typeof courses)[number];

/** Each is an employee's key, a blank and a course's key. */
const enrolments = store(() => new Set([`${employee} ${courses[0].id}`]));

/** A course as the site's interface gives it. */
export function described({ now, origin }: World, { id, name, org, number, place, endsIn }: Course): SiteCourse {
  // The course at place 2 is C103, starts 14 days from now and takes enrolments for 30 days.
  // `endsIn` is tested against undefined because 0 is a real value, which means today.
  return {
    course_id: id,
    name,
    org,
    number,
    start_display: format(addDays(now(), 7 * place), 'MMMM d, yyyy'),
    enrollment_end: endsIn === undefined ? '' : `${format(addDays(now(), endsIn), 'yyyy-MM-dd')}T23:59:00Z`,
    media: { image: { raw: `${origin}/learning/images/${number}.svg` } },
    overview: `<h3>About this course</h3><p><b>${name}</b> takes two short chapters, which you can read at your own pace.</p><h3>Requirements</h3><p>None but curiosity.</p>`,
  };
}

/** The learning site, and the tenant's service that enrols people there. */
export function courseAnswers(world: World): Answers {
  // The result follows the order of the course list, not that of enrolling, and a key that no
  // course has is left out.
  const enrolledIn = (empsk: unknown) => courses.filter(({ id }) => enrolments(world).has(`${empsk} ${id}`));
  const answers: Answers = {
    [catalogue]: (_, { query }) => {
      // Pages count from 1, which is also the page where none is named. Page 2 is `slice(4, 8)`
      // and holds the last two courses.
      const page = Number(query.get('page') ?? 1);
      return {
        pagination: { count: courses.length, num_pages: Math.ceil(courses.length / pageSize) },
        results: courses
          .slice((page - 1) * pageSize, page * pageSize)
          .map((course) => ({ ...described(world, course), overview: undefined })),
      };
    },
    'learning/player': () =>
      new Blob(
        [
          '<body style="margin:0;background:#000"><video controls src="/chat-files/upload/image/delivery.webm" style="width:100%;height:100%"></video>',
        ],
        { type: 'text/html' },
      ),

    'serviceapi/enrolledcourse': ({ empsk }) => ({ enrolledcourse: enrolledIn(empsk).map(({ id }) => id) }),
    'serviceapi/apireg': ({ empsk, t6 }) => {
      // A set, so enrolling twice changes nothing. The answer lists all the employee's courses,
      // the new one included.
      enrolments(world).add(`${empsk} ${t6}`);
      return enrolledIn(empsk).map((course): CourseEnrolment => {
        const { name, org, number, start_display } = described(world, course);
        return { course: { id: course.id, name, org, number, start_display, course_image: `images/${number}.svg` } };
      });
    },
    'serviceapi/getcourse': () => ({ blocks: blocks() }),
    'serviceapi/coursedetail': ({ arr }) =>
      (arr as string[][]).map(([block_type]) =>
        block_type === 'video'
          ? { block_type, display_name: 'See how it is done', youtube_id_1_0: `${world.origin}/learning/player` }
          : {
              block_type,
              fields: {
                data: '<h3>Three things to remember</h3><ol><li>Listen first.</li><li>Ask <i>why</i>.</li><li>Keep your promises.</li></ol>',
              },
            },
      ),
  };
  for (const course of courses) {
    // The description is made at each request, so its dates move with the world's clock.
    answers[catalogue + course.id] = () => described(world, course);
    // The path has to agree with the picture's address in `described`.
    answers[`learning/images/${course.number}.svg`] = () => landscape(course.place);
  }
  return answers;
}

/** Every course has two chapters of two sections of two units, each with a text and a video. */
function blocks(): CourseBlock[] {
  const all: CourseBlock[] = [];
  // Puts a block into the flat list and returns its type and key, the pair by which its parent
  // names it as a child.
  const add = (block_type: string, block_id: string, display_name: string, children: string[][] = []) => {
    all.push({
      block_type,
      block_id,
      definition: { $oid: `definition-${block_id}` },
      fields: { display_name, children },
    });
    return [block_type, block_id];
  };
  // Keys grow with the depth: chapter `1`, section `1-1`, unit `1-1-2`, and its text `text-1-1-2`.
  const unit = (id: string, title: string) =>
    add('vertical', id, title, [add('html', `text-${id}`, ''), add('video', `video-${id}`, '')]);
  const section = (id: string, title: string) =>
    add('sequential', id, title, [unit(`${id}-1`, 'Getting started'), unit(`${id}-2`, 'An example')]);
  const chapter = (id: string, title: string) =>
    add('chapter', id, title, [section(`${id}-1`, 'The idea'), section(`${id}-2`, 'In practice')]);
  // Arguments are worked out first, so children enter the list before their parent and the course
  // comes last. That makes 1 + 2 + 4 + 8 + 16 = 31 blocks.
  add('course', 'course', '', [chapter('1', 'The basics'), chapter('2', 'Going further')]);
  return all;
}
