import { inject, Service } from '@angular/core';
import { orNothing } from '@/pages/learning/courses/learning-site';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { employeeProfile } from '@/records/account/account';
import { list, reader, record, text } from '@/records/reader';

/** The user as the learning site knows them. */
export interface Learner {
  email: string;
  /** Name and employee key, without blanks. */
  name: string;
  /** The employee key. */
  syskey: number;
}

/** What the tenant's learning service is told of a learner and a course. */
export function courseRequest({ email, name, syskey }: Learner, course: string) {
  return { t1: email, t3: name, t4: name, t2: '', t6: course, empsk: syskey };
}

const knownProfile = reader(employeeProfile, (reply) => employeeProfile(reply).empSK > 0);
const enrolments = orNothing(record({ enrolledcourse: list(text) }));

/** Finds out who the user is on the learning site. Where it answers nothing, they have been told. */
@Service()
export class Learners {
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  async user(callSite: number): Promise<Learner | undefined> {
    const asking = { reply: knownProfile, callSite, quietOffline: true };
    const profile = await this.server.read('serviceSummary/readByprofile', { t1: this.session.user()?.empSK }, asking);
    return (
      profile && {
        email: profile.t7,
        name: `${profile.t2.replaceAll(' ', '_')}_${profile.empSK}`,
        syskey: profile.empSK,
      }
    );
  }

  /** The keys of the courses in which the user is enrolled. */
  async enrolledCourses(): Promise<string[] | undefined> {
    const learner = await this.user(503);
    if (!learner) return undefined;
    const asking = { reply: enrolments, callSite: 483, quietOffline: true };
    return (
      await this.server.readOrTell('serviceapi/enrolledcourse', { empsk: learner.syskey, t1: learner.email }, asking)
    )?.enrolledcourse;
  }
}
