import { list, record, text } from '../reader.ts';

/** A course as the learning site describes it. */
export const siteCourse = record({
  course_id: text,
  name: text,
  /** The organisation that offers it. */
  org: text,
  number: text,
  start_display: text,
  /** Begins "yyyy-MM-dd"; empty when enrolment does not end. */
  enrollment_end: text,
  media: record({ image: record({ raw: text }) }),
  /** HTML, and only there when the course is read alone. */
  overview: text,
});
export type SiteCourse = ReturnType<typeof siteCourse>;

/** A course in which the user is enrolled. `course_image` is a path on the learning site. */
export const courseEnrolment = record({
  course: record({ id: text, name: text, org: text, number: text, start_display: text, course_image: text }),
});
export type CourseEnrolment = ReturnType<typeof courseEnrolment>;

/** The root of a course, a chapter, a section, a unit or a component of one. */
export const courseBlock = record({
  block_type: text,
  block_id: text,
  definition: record({ $oid: text }),
  /** Each child is its type and its id. */
  fields: record({ display_name: text, children: list(list(text)) }),
});
export type CourseBlock = ReturnType<typeof courseBlock>;

/** What a component of a unit holds. */
export const unitContentItem = record({
  block_type: text,
  /** The heading of a video, and the address of its player. */
  display_name: text,
  youtube_id_1_0: text,
  /** The HTML of a text. */
  fields: record({ data: text }),
});
