import type { CourseBlock } from '@/records/learning/course';

/** A chapter, a section, a unit or a component. One whose block is missing is blank. */
export interface OutlineEntry {
  title: string;
  type: string;
  blockID: string;
  definition: string;
  data: OutlineEntry[];
}

/** Chapters, sections, units and components. Going no deeper also ends a circle of blocks. */
const levels = 4;

/** The chapters of a course. Blocks that share an id add their children up; the last one names the entry. */
export function outlineOf(blocks: CourseBlock[]): OutlineEntry[] {
  const byId = new Map<string, CourseBlock[]>();
  for (const block of blocks) byId.set(block.block_id, [...(byId.get(block.block_id) ?? []), block]);

  const childrenOf = (parents: CourseBlock[], level: number): OutlineEntry[] =>
    parents
      .flatMap(({ fields }) => fields.children)
      .map(([, id]) => {
        const carriers = byId.get(id) ?? [];
        const block = carriers.at(-1);
        return {
          title: block?.fields.display_name ?? '',
          type: block?.block_type ?? '',
          blockID: block?.block_id ?? '',
          definition: block?.definition.$oid ?? '',
          data: level < levels ? childrenOf(carriers, level + 1) : [],
        };
      });
  return childrenOf(
    blocks.filter(({ block_type }) => block_type === 'course'),
    1,
  );
}

/** The components of a unit, as the request for their contents names them. */
export function componentsOf(unit: OutlineEntry): [type: string, id: string][] {
  return unit.data.map(({ type, blockID, definition }) => [type, type === 'video' ? blockID : definition]);
}
